import { objectAnswer } from '@/shared/api/http';
import type { PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, daftarTeks, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';

export type KomponenHi = ReturnType<typeof bacaKomponen>;
const bacaKomponen = (entri: PlainObject) => ({
  /** One of `LABEL_KOMPONEN_HI`, unless the server has added another. */
  kunci: sebagaiTeks(entri.kunci),
  label: sebagaiTeks(entri.label),
  /** In percent. */
  bobot: angkaAtauNull(entri.bobot) ?? 0,
  skor: angkaAtauNull(entri.skor),
  kategori: teksAtauNull(entri.kategori),
  /** False where it doesn't apply to this substation. */
  berlaku: entri.berlaku !== false,
  rincian: sebagaiTeks(entri.rincian),
  tanggal: teksAtauNull(entri.tanggal),
});

export type SumberHi = NonNullable<ReturnType<typeof bacaSumber>>;
function bacaSumber(nilai: unknown) {
  const { idLaporan, tanggal } = objekAtauKosong(nilai);
  return idLaporan ? { idLaporan: sebagaiTeks(idLaporan), tanggal: teksAtauNull(tanggal) } : null;
}

/** The server works all of this out. The phone only explains it. */
export type HasilHi = ReturnType<typeof bacaHealthIndex>;
export function bacaHealthIndex(jawaban: unknown) {
  const isi = objectAnswer(jawaban);
  const { siang, malam } = objekAtauKosong(isi.pengukuran);
  return {
    skor: angkaAtauNull(isi.skor),
    kategori: teksAtauNull(isi.kategori),
    /** The percentage of the weights that have data. */
    kelengkapan: angkaAtauNull(isi.kelengkapan),
    /** The first day whose measurements count. */
    sejak: teksAtauNull(isi.sejak),
    /** In percent, by component. */
    bobot: objekAtauKosong(isi.bobot),
    komponen: daftarDari(isi.komponen, bacaKomponen),
    keterangan: daftarTeks(isi.keterangan),
    siang: bacaSumber(siang),
    malam: bacaSumber(malam),
  };
}
