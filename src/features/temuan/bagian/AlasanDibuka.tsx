import { KotakPesan } from '@/shared/ui/KotakPesan';

import type { TemuanRecord } from '../rekaman';
import { alasanDibuka } from '../status';

/** Tells whoever mends a finding why it was opened again after it was closed. Its photos and its description are older. */
export function AlasanDibuka({ temuan }: { temuan: TemuanRecord }) {
  const alasan = alasanDibuka(temuan);
  return alasan && <KotakPesan nada="pending" judul="Dibuka kembali" pesan={alasan} />;
}
