import { objectAnswer } from '@/shared/api/http';
import type { PlainObject } from '@/shared/util/json';
import { daftarDari, sebagaiTeks, teksAtauNull, teksLonggar } from '@/shared/util/nilai';

/** One record that the server has found. */
export type ItemHasilCari = ReturnType<typeof bacaItem>;
const bacaItem = ({ jenis, id, label, hint, ulp, penyulang }: PlainObject) => ({
  /** The server may know kinds that this version of the app doesn't. */
  jenis: sebagaiTeks(jenis),
  /** May be empty, and the record then can't be opened. */
  id: sebagaiTeks(id),
  label: sebagaiTeks(label),
  hint: teksLonggar(hint),
  /** Only a feeder has these two. */
  ulp: teksAtauNull(ulp),
  penyulang: teksAtauNull(penyulang),
});

export interface KelompokHasilCari<Item = ItemHasilCari> {
  kunci: string;
  label: string;
  /** The server has more hits than these. */
  lebih: boolean;
  hasil: Item[];
}

const bacaKelompok = ({ kunci, label, lebih, hasil }: PlainObject): KelompokHasilCari => ({
  kunci: sebagaiTeks(kunci),
  label: sebagaiTeks(label),
  lebih: !!lebih,
  hasil: daftarDari(hasil, bacaItem),
});

export type HasilCariGlobal = ReturnType<typeof bacaHasilCari>;
export function bacaHasilCari(jawaban: unknown) {
  const { kelompok, sebagian } = objectAnswer(jawaban);
  return {
    kelompok: daftarDari(kelompok, bacaKelompok),
    /** The search has failed in some modules, so hits may be missing. */
    sebagian: !!sebagian,
  };
}
