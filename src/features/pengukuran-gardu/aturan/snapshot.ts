import { positif } from '@/features/gardu/aturan/beban';
import type { PlainObject } from '@/shared/util/json';

import { numOrNull } from './fase';

type Snapshot = PlainObject | null | undefined;

/** The number of phases of a report's substation, when its snapshot tells. */
export function fasaGardu(snapshot: Snapshot): number | null {
  const fasa = Number(snapshot?.fasa);
  return positif(fasa) ? fasa : null;
}

/** In kVA. */
export const kapasitasGardu = (snapshot: Snapshot): number | null => numOrNull(snapshot?.kapasitas);

/** The forms ask for fewer readings only here. Totals and analyses treat two phases like one too: see `isSatuFasa`. */
export const tepatSatuFasa = (snapshot: Snapshot): boolean => fasaGardu(snapshot) === 1;
