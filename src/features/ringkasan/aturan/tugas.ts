import type { ItemTugas } from '@/features/work-order/tugas/item';
import { STATUS_TAMPIL_DIPERIKSA, STATUS_TAMPIL_DITUGASKAN_KE_SAYA } from '@/features/work-order/tugas/status';
import { tambahHari } from '@/shared/util/hari-teks';
import { naik } from '@/shared/util/urutan';

export const adalahAktif = ({ statusTampil }: ItemTugas): boolean =>
  STATUS_TAMPIL_DITUGASKAN_KE_SAYA.includes(statusTampil);

/** Whether the team lead has sent the task's report back, and it isn't corrected yet. */
export const adalahKembali = ({ statusTampil }: ItemTugas): boolean => statusTampil === 'DIKEMBALIKAN';

function bobotTugas(tugas: ItemTugas): number {
  if (tugas.terlambat) return 0;
  if (adalahKembali(tugas)) return 1;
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
  urutKerjakan(tugas.filter(({ statusTampil }) => !STATUS_TAMPIL_DIPERIKSA.includes(statusTampil))).slice(0, n);

/** How many tasks fall due within a week. */
export function tenggatDekat(tugas: readonly ItemTugas[], hariIni: string): number {
  const batas = tambahHari(hariIni, 7);
  return tugas.filter(({ terlambat, tenggat }) => !terlambat && tenggat && tenggat <= batas).length;
}
