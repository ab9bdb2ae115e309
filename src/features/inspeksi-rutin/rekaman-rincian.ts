import type { PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';

import type { KondisiHasil } from './rekaman';

type Teks = string | null;

/** What the patrols of a feeder add up to in a period. */
export interface RingkasanRincian {
  sesi: number;
  hasil: number;
  hasilBaik: number;
  hasilTemuan: number;
  petugas: number;
  temuan: number;
}

/** One checked point of the feeder. */
export interface HasilRincian {
  id: string;
  inspeksiId: string;
  tanggalInspeksi: string;
  petugas: Teks;
  kondisi: KondisiHasil;
  zona: string;
  segmen: string;
}

/** A segment that was ever patrolled. */
export interface StatSegmen {
  /** The server's own. Names are compared instead. */
  kunci: string;
  zona: string;
  segmen: string;
  segmenTerdaftar: boolean;
  /** Its last patrol of all, whatever the period. */
  terakhir: {
    inspeksiId: string;
    idLaporan: string;
    tanggalInspeksi: string;
    createdByName: Teks;
    adaTemuan: boolean;
  };
  kunjunganPeriode: number;
  hasilBaikPeriode: number;
  hasilTemuanPeriode: number;
}

export interface TemuanRincian {
  id: string;
  idLaporan: string;
  status: string;
  objek: string;
  deskripsi: string;
  zona: Teks;
  segmen: Teks;
  kodeGardu: Teks;
  tanggalInspeksi: string;
  /** What was found, each kind once. */
  jenis: readonly string[];
  /** Null when the server doesn't say. */
  jumlahFoto: number | null;
  updatedAt: Teks;
}

/** The patrols of one feeder in a period. */
export interface RincianPenyulang {
  ringkasan: RingkasanRincian;
  hasil: readonly HasilRincian[];
  /** The server has left out some of the results. */
  hasilTerpotong: boolean;
  segmen: readonly StatSegmen[];
  temuan: readonly TemuanRincian[];
  temuanTerpotong: boolean;
}

const teks = (nilai: unknown) => teksAtauNull(nilai) ?? '';
const jumlah = (nilai: unknown) => angkaAtauNull(nilai) ?? 0;

const bacaHasil = (baris: PlainObject): HasilRincian | null =>
  teks(baris.id)
    ? {
        id: teks(baris.id),
        inspeksiId: teks(baris.inspeksiId),
        tanggalInspeksi: teks(baris.tanggalInspeksi),
        petugas: teksTerisi(baris.petugas),
        kondisi: baris.kondisi === 'TEMUAN' ? 'TEMUAN' : 'BAIK',
        zona: teks(baris.zona),
        segmen: teks(baris.segmen),
      }
    : null;

function bacaSegmen(baris: PlainObject): StatSegmen | null {
  const terakhir = objekAtauKosong(baris.terakhir);
  if (!teks(baris.segmen) || !teks(terakhir.tanggalInspeksi)) return null;
  return {
    kunci: teks(baris.kunci),
    zona: teks(baris.zona),
    segmen: teks(baris.segmen),
    segmenTerdaftar: baris.segmenTerdaftar !== false,
    terakhir: {
      inspeksiId: teks(terakhir.inspeksiId),
      idLaporan: teks(terakhir.idLaporan),
      tanggalInspeksi: teks(terakhir.tanggalInspeksi),
      createdByName: teksTerisi(terakhir.createdByName),
      adaTemuan: terakhir.adaTemuan === true,
    },
    kunjunganPeriode: jumlah(baris.kunjunganPeriode),
    hasilBaikPeriode: jumlah(baris.hasilBaikPeriode),
    hasilTemuanPeriode: jumlah(baris.hasilTemuanPeriode),
  };
}

const bacaTemuan = (baris: PlainObject): TemuanRincian | null =>
  teks(baris.id)
    ? {
        id: teks(baris.id),
        idLaporan: teks(baris.idLaporan),
        status: teks(baris.status),
        objek: teks(baris.objek),
        deskripsi: teks(baris.deskripsi),
        zona: teksTerisi(baris.zona),
        segmen: teksTerisi(baris.segmen),
        kodeGardu: teksTerisi(baris.kodeGardu),
        tanggalInspeksi: teks(baris.tanggalInspeksi),
        jenis: [...new Set(daftarDari(baris.items, ({ jenis }) => teks(jenis).trim() || null))],
        jumlahFoto: angkaAtauNull(baris.jumlahFoto),
        updatedAt: teksTerisi(baris.updatedAt),
      }
    : null;

/** Reads whatever it is given: what is missing counts as 0 or as empty, and rows that can't be used are dropped. */
export function bacaRincian(jawaban: unknown): RincianPenyulang {
  const { ringkasan, hasil, hasilTerpotong, segmen, temuan, temuanTerpotong } = objekAtauKosong(jawaban);
  const ringkas = objekAtauKosong(ringkasan);
  return {
    ringkasan: {
      sesi: jumlah(ringkas.sesi),
      hasil: jumlah(ringkas.hasil),
      hasilBaik: jumlah(ringkas.hasilBaik),
      hasilTemuan: jumlah(ringkas.hasilTemuan),
      petugas: jumlah(ringkas.petugas),
      temuan: jumlah(ringkas.temuan),
    },
    hasil: daftarDari(hasil, bacaHasil),
    hasilTerpotong: hasilTerpotong === true,
    segmen: daftarDari(segmen, bacaSegmen),
    temuan: daftarDari(temuan, bacaTemuan),
    temuanTerpotong: temuanTerpotong === true,
  };
}
