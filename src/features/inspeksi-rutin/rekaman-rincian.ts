import type { PlainObject } from '@/shared/util/json';
import { anggotaSejenis, angkaAtauNull, daftarDari, objekAtauKosong, teksAtauKosong } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';

import { kondisiDari } from './rekaman';

const jumlah = (nilai: unknown) => angkaAtauNull(nilai) ?? 0;

/** One checked point of the feeder. */
export type HasilRincian = NonNullable<ReturnType<typeof bacaHasil>>;
const bacaHasil = (baris: PlainObject) =>
  teksAtauKosong(baris.id)
    ? {
        id: teksAtauKosong(baris.id),
        inspeksiId: teksAtauKosong(baris.inspeksiId),
        tanggalInspeksi: teksAtauKosong(baris.tanggalInspeksi),
        petugas: teksTerisi(baris.petugas),
        kondisi: kondisiDari(baris.kondisi),
        zona: teksAtauKosong(baris.zona),
        segmen: teksAtauKosong(baris.segmen),
      }
    : null;

/** A segment that was ever patrolled. */
export type StatSegmen = NonNullable<ReturnType<typeof bacaSegmen>>;
function bacaSegmen(baris: PlainObject) {
  const terakhir = objekAtauKosong(baris.terakhir);
  if (!teksAtauKosong(baris.segmen) || !teksAtauKosong(terakhir.tanggalInspeksi)) return null;
  return {
    /** The server's key of the segment. The phone compares names instead. */
    kunci: teksAtauKosong(baris.kunci),
    zona: teksAtauKosong(baris.zona),
    segmen: teksAtauKosong(baris.segmen),
    segmenTerdaftar: baris.segmenTerdaftar !== false,
    /** The segment's last patrol of all, whatever the period. */
    terakhir: {
      inspeksiId: teksAtauKosong(terakhir.inspeksiId),
      idLaporan: teksAtauKosong(terakhir.idLaporan),
      tanggalInspeksi: teksAtauKosong(terakhir.tanggalInspeksi),
      createdByName: teksTerisi(terakhir.createdByName),
      adaTemuan: terakhir.adaTemuan === true,
    },
    kunjunganPeriode: jumlah(baris.kunjunganPeriode),
    hasilBaikPeriode: jumlah(baris.hasilBaikPeriode),
    hasilTemuanPeriode: jumlah(baris.hasilTemuanPeriode),
  };
}

export type TemuanRincian = NonNullable<ReturnType<typeof bacaTemuan>>;
const bacaTemuan = (baris: PlainObject) =>
  teksAtauKosong(baris.id)
    ? {
        id: teksAtauKosong(baris.id),
        idLaporan: teksAtauKosong(baris.idLaporan),
        status: teksAtauKosong(baris.status),
        objek: teksAtauKosong(baris.objek),
        deskripsi: teksAtauKosong(baris.deskripsi),
        zona: teksTerisi(baris.zona),
        segmen: teksTerisi(baris.segmen),
        kodeGardu: teksTerisi(baris.kodeGardu),
        tanggalInspeksi: teksAtauKosong(baris.tanggalInspeksi),
        /** The kinds of defects, each once. */
        jenis: [...new Set(daftarDari(baris.items, ({ jenis }) => teksAtauKosong(jenis).trim() || null))],
        /** Null when the server doesn't tell the number. */
        jumlahFoto: angkaAtauNull(baris.jumlahFoto),
        updatedAt: teksTerisi(baris.updatedAt),
      }
    : null;

/** The patrols of one feeder in a period. */
export type RincianPenyulang = ReturnType<typeof bacaRincian>;
export type RingkasanRincian = RincianPenyulang['ringkasan'];

/** Reads whatever it is given: what is missing counts as 0 or as empty, and rows that can't be used are dropped. */
export function bacaRincian(jawaban: unknown) {
  const { ringkasan, hasil, hasilTerpotong, segmen, temuan, temuanTerpotong } = objekAtauKosong(jawaban);
  return {
    ringkasan: anggotaSejenis(
      objekAtauKosong(ringkasan),
      ['sesi', 'hasil', 'hasilBaik', 'hasilTemuan', 'petugas', 'temuan'],
      jumlah,
    ),
    hasil: daftarDari(hasil, bacaHasil),
    /** The server has left out some of the results. */
    hasilTerpotong: hasilTerpotong === true,
    segmen: daftarDari(segmen, bacaSegmen),
    temuan: daftarDari(temuan, bacaTemuan),
    temuanTerpotong: temuanTerpotong === true,
  };
}
