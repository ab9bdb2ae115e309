import { bagiPer } from '@/shared/util/bagi';
import { selisihHari } from '@/shared/util/hari-teks';
import { rapatkan } from '@/shared/util/teks';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';

import type { HasilRincian, RincianPenyulang, RingkasanRincian, StatSegmen } from '../rekaman-rincian';
import type { RingkasanSesi } from '../rekaman-server';
import { kategoriUmur, type KategoriCakupan } from './cakupan';
import { sesiTerbaruDulu } from './riwayat';
import { besar, semestaSegmen, type JalurBerUlp } from './segmen';
import type { TempatTujuan } from './tujuan';

type Teks = string | null | undefined;

/** One segment of a feeder, with the age of its last patrol. */
export interface BarisUmurSegmen {
  kunci: string;
  /** Empty for a segment without a zone. */
  zona: string;
  segmen: string;
  /** The phone's lines or master data have it. The others are known only from patrols. */
  terdaftar: boolean;
  /** Null when it was never patrolled. */
  stat: StatSegmen | null;
  kategori: KategoriCakupan;
  umurHari: number | null;
}

/** The order in which the classes are listed and counted. */
export const URUT_KATEGORI: readonly KategoriCakupan[] = ['DALAM_TARGET', 'JATUH_TEMPO', 'TERLAMBAT', 'BELUM_PERNAH'];

/** Unlike the keys of `segmen.ts`, it takes a run of blanks inside a name for one. */
const samakan = (nama: Teks) => rapatkan(nama).toUpperCase();

const kunciLokasi = ({ zona, segmen }: { zona?: Teks; segmen?: Teks }) => `${samakan(zona)}|${samakan(segmen)}`;

/** The statistics of one segment that was written in several ways. */
function gabungStat(lama: StatSegmen, baru: StatSegmen): StatSegmen {
  return {
    ...lama,
    segmenTerdaftar: lama.segmenTerdaftar || baru.segmenTerdaftar,
    terakhir: baru.terakhir.tanggalInspeksi > lama.terakhir.tanggalInspeksi ? baru.terakhir : lama.terakhir,
    kunjunganPeriode: lama.kunjunganPeriode + baru.kunjunganPeriode,
    hasilBaikPeriode: lama.hasilBaikPeriode + baru.hasilBaikPeriode,
    hasilTemuanPeriode: lama.hasilTemuanPeriode + baru.hasilTemuanPeriode,
  };
}

/** The segments that the phone knows, and those that only patrols name, by zone and name. */
export function susunBarisSegmen(
  segments: readonly { zona?: Teks; segmen?: Teks }[],
  stats: readonly StatSegmen[],
  hariIni: string,
): BarisUmurSegmen[] {
  const perKunci = new Map<string, StatSegmen>();
  for (const stat of stats) {
    const kunci = kunciLokasi(stat);
    const lama = perKunci.get(kunci);
    perKunci.set(kunci, lama ? gabungStat(lama, stat) : stat);
  }

  const baris = new Map<string, BarisUmurSegmen>();
  function tambah({ zona, segmen }: { zona?: Teks; segmen?: Teks }, terdaftar: boolean): void {
    const kunci = kunciLokasi({ zona, segmen });
    if (!samakan(segmen) || baris.has(kunci)) return;
    const stat = perKunci.get(kunci) ?? null;
    const umurHari = stat && Math.max(0, selisihHari(hariIni, stat.terakhir.tanggalInspeksi));
    const nama = { zona: (zona ?? '').trim(), segmen: (segmen ?? '').trim() };
    baris.set(kunci, { kunci, ...nama, terdaftar, stat, kategori: kategoriUmur(umurHari), umurHari });
  }
  for (const satu of segments) tambah(satu, true);
  for (const stat of perKunci.values()) tambah(stat, false);

  const { compare } = new Intl.Collator('id', { numeric: true, sensitivity: 'base' });
  return [...baris.values()].sort((a, b) => compare(a.zona, b.zona) || compare(a.segmen, b.segmen));
}

/** The feeder's segments that the phone knows: the drawn ones, then those that only the master data has. */
export function segmenPenyulang(penyulang: string, katalog: readonly JalurBerUlp[], master: readonly SegmenWilayah[]) {
  const dicari = besar(penyulang);
  return semestaSegmen(
    katalog.filter((jalur) => besar(jalur.penyulang) === dicari || besar(jalur.penyulangKey) === dicari),
    master.filter((satu) => besar(satu.penyulang) === dicari),
  );
}

export interface RingkasanSegmen {
  /** In the order of `URUT_KATEGORI`. */
  perKategori: number[];
  total: number;
  /** How many segments were patrolled in the period. */
  sudahPeriode: number;
}

/** Counts the registered segments. */
export function ringkasSegmen(rows: readonly BarisUmurSegmen[]): RingkasanSegmen {
  const terdaftar = rows.filter((baris) => baris.terdaftar);
  return {
    perKategori: URUT_KATEGORI.map((kategori) => terdaftar.filter((baris) => baris.kategori === kategori).length),
    total: terdaftar.length,
    sudahPeriode: terdaftar.filter(({ stat }) => stat !== null && stat.kunjunganPeriode > 0).length,
  };
}

/** Whether a place lies in the chosen zone and segment. Without a zone every one does. */
export function cocokLokasi(zona: Teks, segmen: Teks, pilihan: Pick<TempatTujuan, 'zona' | 'segmen'>): boolean {
  if (!pilihan.zona) return true;
  if (samakan(zona) !== samakan(pilihan.zona)) return false;
  return !pilihan.segmen || samakan(segmen) === samakan(pilihan.segmen);
}

/** The summary of some results, for a part of a feeder, of which the server gives none. */
export function ringkasDariHasil(hasil: readonly HasilRincian[], temuan: number): RingkasanRincian {
  const hasilBaik = hasil.filter(({ kondisi }) => kondisi === 'BAIK').length;
  return {
    sesi: new Set(hasil.map(({ inspeksiId }) => inspeksiId)).size,
    hasil: hasil.length,
    hasilBaik,
    hasilTemuan: hasil.length - hasilBaik,
    petugas: new Set(hasil.map(({ petugas }) => samakan(petugas)).filter(Boolean)).size,
    temuan,
  };
}

export interface KelompokZona {
  zona: string;
  baris: BarisUmurSegmen[];
}

export function kelompokPerZona(rows: readonly BarisUmurSegmen[]): KelompokZona[] {
  return [...bagiPer(rows, ({ zona }) => samakan(zona)).values()].map((baris) => ({ zona: baris[0].zona, baris }));
}

/** How many results and findings a patrol has on the feeder that was asked for. */
export const diPenyulang = (sesi: RingkasanSesi) => ({
  hasil: sesi.hasilPenyulang ?? sesi.jumlahHasil,
  temuan: sesi.temuanPenyulang ?? sesi.jumlahTemuan,
});

/** The patrols that walked the feeder, the newest first. */
export const riwayatPatroli = (rows: readonly RingkasanSesi[]): RingkasanSesi[] =>
  rows.filter((sesi) => sesi.status !== 'DIBATALKAN' && diPenyulang(sesi).hasil > 0).sort(sesiTerbaruDulu);

/** What the tabs show of a feeder: all of it, or only the chosen zone and segment. */
export function tampilanRincian({
  pilihan,
  baris,
  rincian,
  riwayat,
}: {
  pilihan: Pick<TempatTujuan, 'zona' | 'segmen'>;
  baris: readonly BarisUmurSegmen[];
  rincian: RincianPenyulang;
  riwayat: readonly RingkasanSesi[];
}) {
  const cocok = ({ zona, segmen }: { zona: Teks; segmen: Teks }) => cocokLokasi(zona, segmen, pilihan);
  const temuan = rincian.temuan.filter(cocok);
  const hasil = rincian.hasil.filter(cocok);
  const dilalui = new Set(hasil.map(({ inspeksiId }) => inspeksiId));
  const sesi = riwayatPatroli(riwayat);
  return {
    baris: baris.filter(cocok),
    temuan,
    ringkasan: pilihan.zona ? ringkasDariHasil(hasil, temuan.length) : rincian.ringkasan,
    sesi: pilihan.zona ? sesi.filter(({ id }) => dilalui.has(id)) : sesi,
  };
}

const MAKS_PERLU_DISUSURI = 5;

/** The registered segments that are due, the most urgent first: those that were never patrolled, then the oldest. */
export const perluDisusuri = (rows: readonly BarisUmurSegmen[]): BarisUmurSegmen[] =>
  rows
    .filter(({ terdaftar, kategori }) => terdaftar && kategori !== 'DALAM_TARGET')
    .sort((a, b) => (a.umurHari === b.umurHari ? 0 : (b.umurHari ?? Infinity) - (a.umurHari ?? Infinity)))
    .slice(0, MAKS_PERLU_DISUSURI);
