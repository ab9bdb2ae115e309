import { setTimeout } from 'node:timers/promises';

/** Set by `npm test`, in which only what never comes may fail, on however slow a machine. */
export const isPatient = !!process.env.PATIENT;

/**
 * How long a journey or stop waits for what the screen should show. Whoever works on a single one learns sooner that a button
 * is missing.
 */
export const PATIENCE_MS = (isPatient ? 8 : 2) * 60_000;

/**
 * How long it may take in all, with its second try. Each wait in it ends sooner, because only the message of a wait names what
 * never came.
 */
export const LONGEST_S = (isPatient ? 20 : 6) * 60;

/**
 * Fails after a time, for `Promise.race` with what a page is asked. The page can't keep that time itself: while something
 * holds up its own thread, its timers stand still too.
 */
export async function timeLimit(seconds: number, message: string): Promise<never> {
  await setTimeout(seconds * 1000, undefined, { ref: false });
  throw new Error(message);
}
