import { wholeDraft } from '@/shared/form/draft-data';
import type { PlainObject } from '@/shared/util/json';

import type { Tier } from '../rekaman';
import { isianBaru, type IsianInspeksi } from './isian';

/** Names what an unfinished inspection is about: whoever opens the form for another substation doesn't get it. */
const judulDraf = ({ tier, gardu }: Pick<IsianInspeksi, 'tier'> & { gardu: { id: string } | null }) =>
  `${tier} ${gardu?.id ?? ''}`;

/** Without a substation, any of the tier will do. */
export const drafCocok = (tier: Tier, asetGarduId: string) => (judul: string) =>
  asetGarduId ? judul === judulDraf({ tier, gardu: { id: asetGarduId } }) : judul.startsWith(`${tier} `);

export const DRAF_INSPEKSI = wholeDraft(isianBaru(1, ''), {
  title: judulDraf,
  lasting: ({ ambang: _ambang, koreksi: _koreksi, ...isian }) => isian,
});

/** Names an unfinished inspection, once its substation is chosen. */
export function pokokDraf(data: PlainObject): string | null {
  const { gardu } = DRAF_INSPEKSI.fromDraft(data);
  return gardu ? `Inspeksi gardu ${gardu.kodeGardu}` : null;
}
