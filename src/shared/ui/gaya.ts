import { ingat } from '@/shared/util/ingat';

import type { Palet } from './palet';

/**
 * Static styles that depend on the palette. They are built once per palette and keep their identity, so that a redraw
 * doesn't make components compare new styles.
 */
export function buatGaya<Gaya>(pabrik: (palet: Palet) => Gaya): (palet: Palet) => Gaya {
  return ingat(pabrik);
}
