import { objectAnswer } from '@/shared/api/http';
import type { PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, daftarTeks, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';

export interface KomponenHi {
  /** One of `LABEL_KOMPONEN_HI`, unless the server has added another. */
  kunci: string;
  label: string;
  /** In percent. */
  bobot: number;
  skor: number | null;
  kategori: string | null;
  /** False where it doesn't apply to this substation. */
  berlaku: boolean;
  rincian: string;
  tanggal: string | null;
}

export interface SumberHi {
  idLaporan: string;
  tanggal: string | null;
}

/** The server works all of this out. The phone only explains it. */
export interface HasilHi {
  skor: number | null;
  kategori: string | null;
  /** The percentage of the weights that have data. */
  kelengkapan: number | null;
  /** The first day whose measurements count. */
  sejak: string | null;
  /** In percent, by component. */
  bobot: PlainObject;
  komponen: KomponenHi[];
  keterangan: string[];
  siang: SumberHi | null;
  malam: SumberHi | null;
}

const bacaKomponen = (entri: PlainObject): KomponenHi => ({
  kunci: sebagaiTeks(entri.kunci),
  label: sebagaiTeks(entri.label),
  bobot: angkaAtauNull(entri.bobot) ?? 0,
  skor: angkaAtauNull(entri.skor),
  kategori: teksAtauNull(entri.kategori),
  berlaku: entri.berlaku !== false,
  rincian: sebagaiTeks(entri.rincian),
  tanggal: teksAtauNull(entri.tanggal),
});

function bacaSumber(nilai: unknown): SumberHi | null {
  const { idLaporan, tanggal } = objekAtauKosong(nilai);
  return idLaporan ? { idLaporan: sebagaiTeks(idLaporan), tanggal: teksAtauNull(tanggal) } : null;
}

export function bacaHealthIndex(jawaban: unknown): HasilHi {
  const isi = objectAnswer(jawaban);
  const { siang, malam } = objekAtauKosong(isi.pengukuran);
  return {
    skor: angkaAtauNull(isi.skor),
    kategori: teksAtauNull(isi.kategori),
    kelengkapan: angkaAtauNull(isi.kelengkapan),
    sejak: teksAtauNull(isi.sejak),
    bobot: objekAtauKosong(isi.bobot),
    komponen: daftarDari(isi.komponen, bacaKomponen),
    keterangan: daftarTeks(isi.keterangan),
    siang: bacaSumber(siang),
    malam: bacaSumber(malam),
  };
}
