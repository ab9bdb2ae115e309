import { act } from 'react';

/** Stops time until the test calls `advance`. Files, the database and HTTP go on working, and so does `until`. */
export function stopClock(now: number | Date = Date.now()): void {
  jest.useFakeTimers({ now, doNotFake: ['setImmediate', 'clearImmediate', 'nextTick', 'queueMicrotask'] });
}

/** Moves the stopped clock on, runs the timers that come due with their promises, and lets React draw the result. */
export async function advance(ms = 0): Promise<void> {
  const flags = globalThis as { IS_REACT_ACT_ENVIRONMENT?: boolean };
  const before = flags.IS_REACT_ACT_ENVIRONMENT;
  flags.IS_REACT_ACT_ENVIRONMENT = true;
  try {
    await act(() => jest.advanceTimersByTimeAsync(ms));
  } finally {
    flags.IS_REACT_ACT_ENVIRONMENT = before;
  }
}
