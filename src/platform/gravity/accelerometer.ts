import type { Gravity } from './types';

/** What Android's accelerometer tells: the force that holds the phone up, in multiples of the earth's. */
export type Force = Readonly<Gravity>;

const EARTH = 9.81;
/** How much a new reading counts. The hand's own movements are short, and so they hardly show. */
const SHARE = 0.3;

/** Finds out where the ground is from a new reading and the last answer; that is all 0 at the beginning. */
export function gravityFrom({ x, y, z }: Force, last: Gravity): Gravity {
  const isFirst = last.x === 0 && last.y === 0 && last.z === 0;
  const share = isFirst ? 1 : SHARE;
  const towards = (before: number, force: number) => before + share * (-EARTH * force - before);
  return { x: towards(last.x, x), y: towards(last.y, y), z: towards(last.z, z) };
}
