import type { ItemTugas } from '@/features/work-order/tugas/item';
import { STATUS_TAMPIL_DITUGASKAN_KE_SAYA, type StatusTampil } from '@/features/work-order/tugas/status';
import { tambahHari } from '@/shared/util/hari-teks';
import { naik } from '@/shared/util/urutan';

export const adalahAktif = ({ statusTampil }: ItemTugas): boolean =>
  STATUS_TAMPIL_DITUGASKAN_KE_SAYA.includes(statusTampil);

const STATUS_KEMBALI: readonly StatusTampil[] = ['DIKEMBALIKAN', 'REVISI'];

/** Whether the team lead has sent the task's report back. */
export const adalahKembali = ({ statusTampil }: ItemTugas): boolean => STATUS_KEMBALI.includes(statusTampil);

function bobotTugas(tugas: ItemTugas): number {
  if (tugas.terlambat) return 0;
  if (adalahKembali(tugas)) return 1;
  if (tugas.statusTampil === 'MENUNGGU_PERSETUJUAN') return 4;
  return tugas.tenggat ? 2 : 3;
}

/** Late tasks first, then returned ones, then those with a deadline. */
function urutKerjakan(tugas: readonly ItemTugas[]): ItemTugas[] {
  const tenggat = (satu: ItemTugas) => satu.tenggat ?? '9999';
  return [...tugas].sort(
    (a, b) => bobotTugas(a) - bobotTugas(b) || naik(tenggat(a), tenggat(b)) || naik(a.dibuatPada, b.dibuatPada),
  );
}

/** The tasks to do first. What is reported already isn't among them. */
export const kerjakanDulu = (tugas: readonly ItemTugas[], n = 8): ItemTugas[] =>
  urutKerjakan(tugas.filter(({ statusTampil }) => statusTampil !== 'MENUNGGU_PERSETUJUAN')).slice(0, n);

/** How many tasks fall due within a week. */
export function tenggatDekat(tugas: readonly ItemTugas[], hariIni: string): number {
  const batas = tambahHari(hariIni, 7);
  return tugas.filter(({ terlambat, tenggat }) => !terlambat && tenggat && tenggat <= batas).length;
}
