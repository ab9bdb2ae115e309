import { setImmediate as nextTurn, setTimeout as pause } from 'node:timers/promises';

/** A busy machine stretches the time but not the number of tries, so a wait fails only when both are used up. */
const LEAST_SECONDS = 20;
const LEAST_TRIES = 2000;
/** Most things happen within a few turns. After those, pauses leave the processor to others. */
const TRIES_WITHOUT_PAUSE = 100;

/** Waits until something that nobody awaits has happened. It uses real time, also while the clock is stopped. */
export async function until(happened: () => unknown): Promise<void> {
  const deadline = process.uptime() + LEAST_SECONDS;
  for (let tries = 0; !(await happened()); tries++) {
    if (tries > LEAST_TRIES && process.uptime() > deadline) throw new Error(`Never happened: ${happened.toString()}`);
    await (tries < TRIES_WITHOUT_PAUSE ? nextTurn() : pause(2));
  }
}
