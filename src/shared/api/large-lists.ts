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
let underWay = 0;
const waiting: (() => void)[] = [];

const isSlow = () => performance.now() < slowUntil;
const mayGo = () => !isSlow() || underWay < AT_ONCE;

/**
 * Asks for a large list. On a slow line a dozen at once would each run out of time, whenever they are asked for, and keep what
 * somebody taps from a free connection. There they take turns, and get longer. The last one goes first: its screen is shown.
 */
export async function askInTurn<Answer>(ask: (timeoutMs?: number) => Promise<Answer>): Promise<Answer> {
  if (!mayGo()) await new Promise<void>((go) => waiting.push(go));
  underWay += 1;
  const startedAt = performance.now();
  try {
    return await (isSlow() ? ask(SLOW_LINE_MS) : ask());
  } finally {
    underWay -= 1;
    const now = performance.now();
    if (now - startedAt > LONG_MS) slowUntil = now + SLOW_FOR_MS;
    if (mayGo()) waiting.pop()?.();
  }
}
