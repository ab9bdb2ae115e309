import { act } from 'react';

import { until } from './until';

/** Stops time until the test calls `advance`. Files, the database and HTTP go on working, and so does `until`. */
export function stopClock(now: number | Date = Date.now()): void {
  jest.useFakeTimers({ now, doNotFake: ['setImmediate', 'clearImmediate', 'nextTick', 'queueMicrotask'] });
}

/** React warns of updates outside `act` only while this flag is set, and of `act` itself while it isn't. */
async function withActFlag(flag: boolean, work: () => PromiseLike<unknown>): Promise<void> {
  const flags = globalThis as { IS_REACT_ACT_ENVIRONMENT?: boolean };
  const before = flags.IS_REACT_ACT_ENVIRONMENT;
  flags.IS_REACT_ACT_ENVIRONMENT = flag;
  try {
    await work();
  } finally {
    flags.IS_REACT_ACT_ENVIRONMENT = before;
  }
}

/** Moves the stopped clock on, runs the timers that come due with their promises, and lets React draw the result. */
export function advance(ms = 0): Promise<void> {
  return withActFlag(true, () => act(() => jest.advanceTimersByTimeAsync(ms)));
}

/** Moves the stopped clock on in small steps until something has happened that also waits for real files. */
export function advanceUntil(happened: () => unknown): Promise<void> {
  return withActFlag(false, () => until(() => advance(10).then(happened)));
}

/** Waits in real time until something has happened, while React draws what arrives meanwhile. */
export const untilDrawn = (happened: () => unknown): Promise<void> => withActFlag(false, () => until(happened));
