import { fotoPhasaField } from '@/shared/laporan/snapshot';
import type { PlainObject } from '@/shared/util/json';

import type { Fase } from './aturan/fase';

/** The address of one reading's photo, as a report or one of its directions has stored it. */
export function urlFotoUkur(baris: object, fase: Fase): string | null {
  const alamat = (baris as PlainObject)[fotoPhasaField(fase)];
  return typeof alamat === 'string' && alamat !== '' ? alamat : null;
}
