import type { TemuanUntukWo } from '@/features/work-order/buat/temuan';
import type { PrioritasWo } from '@/features/work-order/status';
import { gabungTeks } from '@/shared/util/teks';

import { priorityRank } from './item';
import type { TemuanRecord } from './rekaman';

function lokasi({ asetGarduId, gardu, kodeGardu, segmen, penyulang, zona }: TemuanRecord): string {
  if (asetGarduId) return `Gardu ${gardu?.kodeGardu ?? kodeGardu ?? ''}`.trim();
  return segmen?.trim() || gabungTeks(' · ', [penyulang, zona]);
}

function prioritas({ items }: TemuanRecord): PrioritasWo {
  const peringkat = Math.min(...(items ?? []).map((item) => priorityRank(item.prioritas ?? '')));
  return peringkat === 0 ? 'DARURAT' : peringkat === 1 ? 'TINGGI' : 'NORMAL';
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
  prioritas: prioritas(temuan),
});
