import { objectAnswer } from '@/shared/api/http';
import { daftarDari, sebagaiTeks, teksAtauNull, teksLonggar } from '@/shared/util/nilai';

type Teks = string | null;

/** One record that the server has found. */
export interface ItemHasilCari {
  /** The server may know kinds that this version of the app doesn't. */
  jenis: string;
  /** May be empty, and the record then can't be opened. */
  id: string;
  label: string;
  hint: Teks;
  /** Of a feeder only. */
  ulp: Teks;
  penyulang: Teks;
}

export interface KelompokHasilCari<Item = ItemHasilCari> {
  kunci: string;
  label: string;
  /** The server has more hits than these. */
  lebih: boolean;
  hasil: Item[];
}

export interface HasilCariGlobal {
  kelompok: KelompokHasilCari[];
  /** The search has failed in some modules, so hits may be missing. */
  sebagian: boolean;
}

export function bacaHasilCari(jawaban: unknown): HasilCariGlobal {
  const { kelompok, sebagian } = objectAnswer(jawaban);
  return {
    kelompok: daftarDari(kelompok, ({ kunci, label, lebih, hasil }) => ({
      kunci: sebagaiTeks(kunci),
      label: sebagaiTeks(label),
      lebih: !!lebih,
      hasil: daftarDari(hasil, (item) => ({
        jenis: sebagaiTeks(item.jenis),
        id: sebagaiTeks(item.id),
        label: sebagaiTeks(item.label),
        hint: teksLonggar(item.hint),
        ulp: teksAtauNull(item.ulp),
        penyulang: teksAtauNull(item.penyulang),
      })),
    })),
    sebagian: !!sebagian,
  };
}
