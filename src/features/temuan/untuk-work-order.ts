import type { TemuanUntukWo } from '@/features/work-order/buat/temuan';
import { gabungTeks } from '@/shared/util/teks';

import type { TemuanRecord } from './rekaman';

function lokasi({ asetGarduId, gardu, kodeGardu, segmen, penyulang, zona }: TemuanRecord): string {
  if (asetGarduId) return `Gardu ${gardu?.kodeGardu ?? kodeGardu ?? ''}`.trim();
  return segmen?.trim() || gabungTeks(' · ', [penyulang, zona]);
}

/** What the sheet for a new work order has to know of a finding. */
export const temuanUntukWo = (temuan: TemuanRecord): TemuanUntukWo => ({
  id: temuan.id,
  kode: temuan.idLaporan || temuan.id,
  gardu: temuan.objek === 'GARDU',
  ulpKey: temuan.ulpKey ?? null,
  ulp: temuan.ulp ?? null,
  lokasi: lokasi(temuan),
  kelompok: temuan.klasifikasi === 'VEGETASI' ? 'VEGETASI' : 'NON_VEGETASI',
});
