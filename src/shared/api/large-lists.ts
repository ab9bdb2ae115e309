import { MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';

/** From so many rows on, a list may have megabytes. */
export const LARGE_LIST = 1000;

/** A line on which a list takes longer counts as slow for some minutes. */
const LONG_MS = 25 * SECOND_MS;
const SLOW_FOR_MS = 10 * MINUTE_MS;
/** How long a list may take there. */
const SLOW_LINE_MS = 2 * MINUTE_MS;
/** With two at a time, one whose connection is dead doesn't hold up all others. */
const AT_ONCE = 2;

/** By `performance.now`. */
let slowUntil = 0;
/** The paths of the lists that are under way. */
const underWay: string[] = [];
const waiting: { path: string; go: () => void }[] = [];

const isSlow = () => performance.now() < slowUntil;

/** The server may be late with one kind of lists alone. So for those of other paths, two of one path count as one. */
const mayGo = ({ path }: { path: string }) =>
  !isSlow() || (new Set(underWay).size < AT_ONCE && underWay.filter((other) => other === path).length < AT_ONCE);

/** The last one goes first: its screen is shown. */
function letGo(): void {
  const next = waiting.filter(mayGo).at(-1);
  if (!next) return;
  waiting.splice(waiting.indexOf(next), 1);
  underWay.push(next.path);
  next.go();
  letGo();
}

/**
 * Asks for a large list. On a slow line a dozen at once would each run out of time, whenever they are asked for, and keep what
 * somebody taps from a free connection. There they take turns, and get longer.
 */
export async function askInTurn<Answer>(path: string, ask: (timeoutMs?: number) => Promise<Answer>): Promise<Answer> {
  await new Promise<void>((go) => {
    waiting.push({ path, go });
    letGo();
  });
  const startedAt = performance.now();
  try {
    return await (isSlow() ? ask(SLOW_LINE_MS) : ask());
  } finally {
    underWay.splice(underWay.indexOf(path), 1);
    const now = performance.now();
    if (now - startedAt > LONG_MS) slowUntil = now + SLOW_FOR_MS;
    letGo();
  }
}
