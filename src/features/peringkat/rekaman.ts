import { objectAnswer } from '@/shared/api/http';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import {
  angkaLonggar,
  cacah,
  daftarDari,
  daftarTeks,
  objekAtauKosong,
  sebagaiTeks,
  teksLonggar,
} from '@/shared/util/nilai';

/** An officer on the board of one module, or a ULP where the module ranks those. */
export interface BarisPapan {
  userId: string;
  nama: string;
  urutan: number;
  poin: number;
  laporan: number;
  /** Trees, or items where the board counts these. */
  pohon: number;
  pangkas: number;
  tebang: number;
  tanpaPoin: number;
  berwilayahKhusus: number;
  /** The officers of a ULP. */
  petugas: number | null;
}

export interface PapanPoin {
  modul: string;
  namaModul: string;
  perUlp: boolean;
  perItem: boolean;
  tarifAktif: boolean;
  peringkat: BarisPapan[];
  total: { petugas: number | null; laporan: number | null; poin: number | null } | null;
  ulp: { key: string; label: string }[];
  statusDihitung: string[];
  peranDihitung: string[];
  punyaWilayah: boolean;
  /** Coefficient by sub-ULP. */
  wilayahKhusus: [string, number][];
}

/** How the points of an entry were made: the base, the coefficients in their order, and what they were multiplied by. */
export interface Hitungan {
  /** The first factor, and the one behind the coefficients. */
  dasar: number;
  unit: number;
  /** Coefficients that stand between base and units, and those that follow the units. */
  koefisien: number[];
  koefisienWilayah: number | null;
  jumlah: number | null;
  jumlahAsli: string | null;
  catatan: string | null;
}

/** A report that earned points, or one item of it where points are given for items. */
export interface LaporanBerpoin {
  id: string;
  idLaporan: string;
  itemId: string;
  tanggal: string;
  poin: number;
  nama: string;
  subUlp: string;
  foto: { kolase: boolean; sesudah: number; sebelum: number } | null;
  diperbarui: string;
  perItem: boolean;
  jenis: string;
  /** "PANGKAS" or "TEBANG", in capitals. Only reports have it. */
  eksekusi: string;
  hitungan: Hitungan | null;
}

export interface RincianPoin {
  laporan: LaporanBerpoin[];
  namaModul: string;
  perItem: boolean;
  fotoSlug: string;
  terpotong: boolean;
  versiTarif: number | null;
}

function bacaBaris(baris: PlainObject): BarisPapan {
  return {
    userId: sebagaiTeks(baris.userId),
    nama: sebagaiTeks(baris.nama),
    urutan: cacah(baris.urutan),
    poin: cacah(baris.poin),
    laporan: cacah(baris.laporan),
    pohon: cacah(baris.pohon),
    pangkas: cacah(baris.pangkas),
    tebang: cacah(baris.tebang),
    tanpaPoin: cacah(baris.tanpaPoin),
    berwilayahKhusus: cacah(baris.berwilayahKhusus),
    petugas: angkaLonggar(baris.petugas),
  };
}

function bacaUlp({ key, label }: PlainObject): { key: string; label: string } | null {
  const kunci = sebagaiTeks(key);
  return kunci === '' ? null : { key: kunci, label: sebagaiTeks(label) || kunci };
}

export function bacaPapan(jawaban: unknown): PapanPoin {
  const papan = objectAnswer(jawaban);
  const total = isPlainObject(papan.total) ? papan.total : null;
  return {
    modul: sebagaiTeks(papan.modul),
    namaModul: sebagaiTeks(papan.namaModul),
    perUlp: papan.satuan === 'ulp',
    perItem: papan.bentuk === 'item',
    tarifAktif: papan.tarifAktif === true,
    peringkat: daftarDari(papan.peringkat, bacaBaris),
    total: total && {
      petugas: angkaLonggar(total.petugas),
      laporan: angkaLonggar(total.laporan),
      poin: angkaLonggar(total.poin),
    },
    ulp: daftarDari(objekAtauKosong(papan.wilayah).ulp, bacaUlp),
    statusDihitung: daftarTeks(papan.statusDihitung),
    peranDihitung: daftarTeks(papan.peranDihitung),
    punyaWilayah: papan.punyaWilayah === true,
    wilayahKhusus: Object.entries(objekAtauKosong(papan.wilayahKhusus)).flatMap(([nama, koefisien]) => {
      const nilai = angkaLonggar(koefisien);
      return nilai === null ? [] : [[nama, nilai] as [string, number]];
    }),
  };
}

const KOEFISIEN_ITEM = ['koefKategori', 'koefTindakan', 'koefJenis'] as const;

function bacaHitungan(rincian: PlainObject, perItem: boolean): Hitungan {
  const koefisien = perItem ? KOEFISIEN_ITEM : (['koefEksekusi'] as const);
  return {
    dasar: cacah(rincian.poinDasar),
    unit: cacah(rincian.unitEfektif),
    koefisien: koefisien.map((nama) => angkaLonggar(rincian[nama]) ?? 1),
    koefisienWilayah: perItem ? null : angkaLonggar(rincian.koefWilayah),
    jumlah: angkaLonggar(rincian.jumlah),
    jumlahAsli: teksLonggar(rincian.jumlahAsli),
    catatan: teksLonggar(rincian.catatan),
  };
}

function bacaLaporan(laporan: PlainObject): LaporanBerpoin {
  const item = isPlainObject(laporan.rincianItem) ? laporan.rincianItem : null;
  const eksekusi = isPlainObject(laporan.rincian) ? laporan.rincian : null;
  const rincian = item ?? eksekusi;
  const foto = isPlainObject(laporan.foto) ? laporan.foto : null;
  return {
    id: sebagaiTeks(laporan.id),
    idLaporan: sebagaiTeks(laporan.idLaporan),
    itemId: sebagaiTeks(laporan.itemId),
    tanggal: sebagaiTeks(laporan.tanggal),
    poin: cacah(laporan.poin),
    nama: sebagaiTeks(laporan.nama).trim() || '(tanpa nama)',
    subUlp: sebagaiTeks(laporan.subUlp),
    foto: foto && {
      kolase: foto.kolase === true,
      sesudah: cacah(foto.sesudah),
      sebelum: cacah(foto.sebelum),
    },
    diperbarui: sebagaiTeks(laporan.diperbarui),
    perItem: item !== null,
    jenis: (item ? sebagaiTeks(laporan.label) || sebagaiTeks(item.jenis) : sebagaiTeks(eksekusi?.eksekusi)) || '—',
    eksekusi: sebagaiTeks(eksekusi?.eksekusi).toUpperCase(),
    hitungan: rincian && bacaHitungan(rincian, item !== null),
  };
}

export function bacaRincian(jawaban: unknown): RincianPoin {
  const rincian = objectAnswer(jawaban);
  return {
    laporan: daftarDari(rincian.laporan, bacaLaporan),
    namaModul: sebagaiTeks(rincian.namaModul),
    perItem: rincian.bentuk === 'item',
    fotoSlug: sebagaiTeks(rincian.fotoSlug),
    terpotong: rincian.terpotong === true,
    versiTarif: angkaLonggar(rincian.versiTarif),
  };
}
