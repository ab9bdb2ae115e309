import type { TemuanRecord } from '@/features/temuan/rekaman';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { keTanggal, tambahHari } from '@/shared/util/hari';
import { toInstant } from '@/shared/util/wita';

import { statusPeta } from './umum';

/** Open findings are shown whatever the period. `useTemuanPeta` asks for each of these. */
const STATUS_TEMUAN_SELALU: readonly string[] = ['OPEN', 'DELEGASI', 'ON_PROGRESS'];

/** Tells whether a finding belongs to the period, in the phone's own time. One without a date always does. */
export function ujiPeriodeTemuan({ from = '', to = '' }: PeriodRange): (temuan: TemuanRecord) => boolean {
  const dari = keTanggal(from);
  const akhir = keTanggal(to);
  const sesudah = akhir && tambahHari(akhir, 1);
  return (temuan) => {
    if (STATUS_TEMUAN_SELALU.includes(statusPeta(temuan))) return true;
    const saat = toInstant(temuan.tanggalTemuan ?? temuan.createdAt ?? NaN);
    return !(dari && saat < dari) && !(sesudah && saat >= sesudah);
  };
}
