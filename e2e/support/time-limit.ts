import { setTimeout } from 'node:timers/promises';

/**
 * Fails after a time, for `Promise.race` with what a page is asked. The page can't keep that time itself: while something
 * holds up its own thread, its timers stand still too.
 */
export async function timeLimit(seconds: number, message: string): Promise<never> {
  await setTimeout(seconds * 1000, undefined, { ref: false });
  throw new Error(message);
}
