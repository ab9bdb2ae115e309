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
export type BarisPapan = ReturnType<typeof bacaBaris>;
function bacaBaris(baris: PlainObject) {
  return {
    userId: sebagaiTeks(baris.userId),
    nama: sebagaiTeks(baris.nama),
    urutan: cacah(baris.urutan),
    poin: cacah(baris.poin),
    laporan: cacah(baris.laporan),
    /** Trees, or items where the board counts these. */
    pohon: cacah(baris.pohon),
    pangkas: cacah(baris.pangkas),
    tebang: cacah(baris.tebang),
    tanpaPoin: cacah(baris.tanpaPoin),
    berwilayahKhusus: cacah(baris.berwilayahKhusus),
    /** How many officers a ULP has. */
    petugas: angkaLonggar(baris.petugas),
  };
}

function bacaUlp({ key, label }: PlainObject): { key: string; label: string } | null {
  const kunci = sebagaiTeks(key);
  return kunci === '' ? null : { key: kunci, label: sebagaiTeks(label) || kunci };
}

export type PapanPoin = ReturnType<typeof bacaPapan>;
export function bacaPapan(jawaban: unknown) {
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
    /** The coefficient of each sub-ULP that has one. */
    wilayahKhusus: Object.entries(objekAtauKosong(papan.wilayahKhusus)).flatMap(([nama, koefisien]) => {
      const nilai = angkaLonggar(koefisien);
      return nilai === null ? [] : [[nama, nilai] as [string, number]];
    }),
  };
}

const KOEFISIEN_ITEM = ['koefKategori', 'koefTindakan', 'koefJenis'] as const;

/** How the points of an entry were made: the base, the coefficients in their order, and what they were multiplied by. */
export type Hitungan = ReturnType<typeof bacaHitungan>;
function bacaHitungan(rincian: PlainObject, perItem: boolean) {
  const koefisien = perItem ? KOEFISIEN_ITEM : (['koefEksekusi'] as const);
  return {
    /** The first factor of the product. */
    dasar: cacah(rincian.poinDasar),
    /** The factor behind the coefficients. */
    unit: cacah(rincian.unitEfektif),
    /** The coefficients between the first factor and the units. */
    koefisien: koefisien.map((nama) => angkaLonggar(rincian[nama]) ?? 1),
    /** The coefficient that follows the units. */
    koefisienWilayah: perItem ? null : angkaLonggar(rincian.koefWilayah),
    jumlah: angkaLonggar(rincian.jumlah),
    jumlahAsli: teksLonggar(rincian.jumlahAsli),
    catatan: teksLonggar(rincian.catatan),
  };
}

/** A report that earned points, or one item of it where points are given for items. */
export type LaporanBerpoin = ReturnType<typeof bacaLaporan>;
function bacaLaporan(laporan: PlainObject) {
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
    /** "PANGKAS" or "TEBANG", in capitals. Only reports have it. */
    eksekusi: sebagaiTeks(eksekusi?.eksekusi).toUpperCase(),
    hitungan: rincian && bacaHitungan(rincian, item !== null),
  };
}

export type RincianPoin = ReturnType<typeof bacaRincian>;
export function bacaRincian(jawaban: unknown) {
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
