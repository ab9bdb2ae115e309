import { periksaDaftar } from '@/shared/api/daftar-jawaban';
import { useAuth } from '@/shared/auth/store';
import { dalamRentang, type PeriodRange } from '@/shared/dashboard/periode';
import { dropGone } from '@/shared/offline/list-cache';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { teksAtauNull } from '@/shared/util/nilai';

import { denganWaktuBaca, type Terbaca } from './waktu-baca';

interface Daftar<Jawaban> {
  /** The records' type in the offline copies. */
  kind: string;
  ambil: () => Promise<Jawaban>;
  rows: (jawaban: Jawaban) => readonly { id: string }[];
  /** Whether the answer would hold the record of a copy if the server still had it. */
  mencakup: (salinan: unknown, jawaban: Jawaban) => boolean;
}

/** Reads a list, and takes the copies of the records that somebody has deleted off the phone. */
export async function bacaDaftarUtuh<Jawaban extends object>(daftar: Daftar<Jawaban>): Promise<Terbaca<Jawaban>> {
  const { kind, ambil, rows, mencakup } = daftar;
  const userId = useAuth.getState().user?.id;
  const jawaban = await denganWaktuBaca(ambil);
  const terbaca = rows(jawaban);
  const utuh = periksaDaftar(terbaca);
  const ids = new Set(terbaca.map(({ id }) => id));
  const covers = (salinan: unknown) => mencakup(salinan, jawaban);
  if (userId && utuh) void dropGone({ kind, userId, ids, dibaca: jawaban.dibaca, covers });
  return jawaban;
}

interface Ditanya extends PeriodRange {
  limit?: number;
  [lain: string]: unknown;
}

/** Whether a whole answer for these parameters would hold a report or finding. One that was cut proves nothing. */
export function dalamJawaban(salinan: unknown, { limit = 0, from, to, objek, ...lain }: Ditanya, banyak: number) {
  const row = unwrapSnapshot(salinan);
  const hari = teksAtauNull(row?.tanggal ?? row?.tanggalTemuan)?.slice(0, 10);
  const lengkap = banyak < limit && Object.keys(lain).length === 0;
  return lengkap && !!hari && dalamRentang(hari, { from, to }) && (!objek || row?.objek === objek);
}
