import { fmtYmd } from '@/shared/util/hari';
import { toInstant, tulisTanggal } from '@/shared/util/wita';

/** "5 Agu 2024", by the phone's own calendar. A text that isn't a date comes back as it is. */
export function formatTanggalId(nilai: Date | string | number): string {
  const tanggal = toInstant(nilai);
  if (Number.isNaN(tanggal.getTime())) return typeof nilai === 'string' ? nilai : '';
  return tulisTanggal(fmtYmd(tanggal)) ?? '';
}
