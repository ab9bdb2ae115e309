// The time of a phone in a process of its own. Its clock jumps, and what it waits for can be skipped.
import { setImmediate as nextTurn, setTimeout as pause } from 'node:timers/promises';

const real = { setTimeout, setInterval, clearTimeout, clearInterval };

let now = 0;
/** Sets the clock alone, as a user or the network does. No timer notices. */
export const moveClock = (ms: number) => void (now += ms);

const RealDate = Date;
globalThis.Date = class extends RealDate {
  constructor(...parts: [number]) {
    super(...(parts.length > 0 ? parts : ([now] as [number])));
  }
  static override now = () => (now += 1);
} as DateConstructor;

type Timer = ReturnType<typeof setTimeout>;
/** What waits for its time, each with the moment at which it is due. */
const timers = new Map<Timer, { due: number; fire: () => void }>();
let skipped = 0;
const elapsed = () => process.uptime() * 1000 + skipped;

type Run = (...args: unknown[]) => void;

function stop(timer: Timer | undefined): void {
  real.clearTimeout(timer);
  if (timer) timers.delete(timer);
}

function startOnce(run: Run, ms = 0, ...args: unknown[]): Timer {
  function fire(): void {
    stop(timer);
    run(...args);
  }
  // The patient timers recognise a request's limit by its text.
  fire.toString = () => String(run);
  const timer = real.setTimeout(fire, ms);
  timers.set(timer, { due: elapsed() + ms, fire });
  return timer;
}

function startRepeating(run: Run, ms = 1, ...args: unknown[]): Timer {
  const timer = real.setInterval(run, ms, ...args);
  function fire(): void {
    one.due += ms;
    run(...args);
  }
  const one = { due: elapsed() + ms, fire };
  timers.set(timer, one);
  return timer;
}

Object.assign(globalThis, {
  setTimeout: startOnce,
  setInterval: startRepeating,
  clearTimeout: stop,
  clearInterval: stop,
});

let requests = 0;
export const isRequesting = () => requests > 0;

/** Counts the requests that are under way, so that no time passes while the server answers. */
export async function duringRequest<Answer>(request: Promise<Answer>): Promise<Answer> {
  requests += 1;
  try {
    return await request;
  } finally {
    requests -= 1;
  }
}

/** Waits until the app has nothing to do before its next timer. */
async function idle(): Promise<void> {
  for (let turns = 0; turns < 20; turns++) {
    if (requests > 0) turns = 0;
    await (requests > 0 ? pause(1) : nextTurn());
  }
}

/** Lets time pass for the app at once: the clock moves, and whatever waits has its turn. */
export async function pass(ms: number): Promise<void> {
  const end = elapsed() + ms;
  for (;;) {
    await idle();
    const next = [...timers.values()].sort((a, b) => a.due - b.due)[0];
    const isLast = !next || next.due > end;
    const step = Math.max(0, (isLast ? end : next.due) - elapsed());
    skipped += step;
    moveClock(Math.round(step));
    if (isLast) return;
    next.fire();
  }
}
