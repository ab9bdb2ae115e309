import { bagiPer } from '@/shared/util/bagi';
import { HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { awalMinggu, nomorHari } from '@/shared/util/hari-teks';
import { gabungTeks } from '@/shared/util/teks';
import { formatWita, hariWita, jamWita, NAMA_BULAN, toInstant } from '@/shared/util/wita';

import type { HasilInspeksi } from '../rekaman';
import { kunciSegmen } from './segmen';

type Teks = string | null | undefined;

/** The results of one segment, under the names of the first of them. */
export interface KelompokSegmen extends Pick<HasilInspeksi, 'penyulang' | 'zona' | 'segmen' | 'segmenTerdaftar'> {
  kunci: string;
  hasil: readonly HasilInspeksi[];
  adaTemuan: boolean;
}

/** In the order of the first result of each segment, by the time of its photo. */
export function kelompokkanPerSegmen(hasil: readonly HasilInspeksi[], { terbaruDulu = false } = {}): KelompokSegmen[] {
  const arah = terbaruDulu ? -1 : 1;
  const waktu = new Map(hasil.map((satu) => [satu, toInstant(satu.diambilAt).getTime() || 0]));
  const urut = [...hasil].sort((a, b) => arah * (waktu.get(a)! - waktu.get(b)!));
  return [...bagiPer(urut, kunciSegmen)].map(([kunci, anggota]) => {
    const { penyulang, zona, segmen, segmenTerdaftar } = anggota[0];
    const adaTemuan = anggota.some(({ kondisi }) => kondisi === 'TEMUAN');
    return { kunci, penyulang, zona, segmen, segmenTerdaftar, hasil: anggota, adaTemuan };
  });
}

export type BarisHasil = { key: string; pertama: boolean; terakhir: boolean } & (
  | { jenis: 'kepala'; k: KelompokSegmen }
  | { jenis: 'hasil'; h: HasilInspeksi }
);

/** The groups as rows of one list: a head, then its results. */
export function barisDaftarHasil(kelompok: readonly KelompokSegmen[]): BarisHasil[] {
  const baris = kelompok.flatMap((k, nomor): BarisHasil[] => [
    { jenis: 'kepala', key: `k:${k.kunci}`, k, pertama: nomor === 0, terakhir: false },
    ...k.hasil.map((h, index): BarisHasil => ({ jenis: 'hasil', key: h.id, h, pertama: index === 0, terakhir: false })),
  ]);
  const akhir = baris.at(-1);
  if (akhir) akhir.terakhir = true;
  return baris;
}

/** Joins neighbouring rows with the same text. */
function kelompokkan<Baris>(rows: readonly Baris[], teks: (baris: Baris) => string): { teks: string; rows: Baris[] }[] {
  const kelompok: { teks: string; rows: Baris[] }[] = [];
  for (const baris of rows) {
    const judul = teks(baris);
    const terakhir = kelompok.at(-1);
    if (terakhir?.teks === judul) terakhir.rows.push(baris);
    else kelompok.push({ teks: judul, rows: [baris] });
  }
  return kelompok;
}

type Bertanggal = { tanggalInspeksi: string };

export const kelompokPerTanggal = <Baris extends Bertanggal>(rows: readonly Baris[]) =>
  kelompokkan(rows, ({ tanggalInspeksi }) => tanggalInspeksi.slice(0, 10)).map(({ teks, rows: isi }) => ({
    tanggal: teks,
    rows: isi,
  }));

/** The first rows by day. A day that crosses the limit is shown whole; `sisa` is how many rows are left. */
export function halamanPerHari<Baris extends Bertanggal>(rows: readonly Baris[], batas: number) {
  const seksi: { title: string; data: readonly Baris[] }[] = [];
  let diambil = 0;
  for (const { tanggal, rows: sehari } of kelompokPerTanggal(rows)) {
    if (diambil >= batas) break;
    seksi.push({ title: tanggal, data: sehari });
    diambil += sehari.length;
  }
  return { seksi, sisa: rows.length - diambil };
}

/** "Minggu ini", "Minggu lalu", or the month. */
export function judulKelompokRiwayat(tanggal: string, hariIni: string): string {
  const minggu = (nomorHari(awalMinggu(hariIni)) - nomorHari(awalMinggu(tanggal))) / 7;
  if (minggu <= 0) return 'Minggu ini';
  if (minggu === 1) return 'Minggu lalu';
  return `${NAMA_BULAN[Number(tanggal.slice(5, 7)) - 1] ?? ''} ${tanggal.slice(0, 4)}`;
}

/** @public The app itself doesn't call it. */
export const kelompokRiwayat = <Baris extends Bertanggal>(rows: readonly Baris[], hariIni: string) =>
  kelompokkan(rows, ({ tanggalInspeksi }) => judulKelompokRiwayat(tanggalInspeksi, hariIni)).map(
    ({ teks, rows: isi }) => ({ judul: teks, rows: isi }),
  );

/** "Hari ini", "Kemarin", "5 hari lalu"; empty after a week and for later days. */
export function relatifTanggal(tanggal: string, hariIni: string): string {
  const hari = nomorHari(hariIni) - nomorHari(tanggal);
  if (hari === 0) return 'Hari ini';
  if (hari === 1) return 'Kemarin';
  return hari >= 2 && hari <= 7 ? `${hari} hari lalu` : '';
}

function teksDurasi(menit: number): string {
  const jam = Math.floor(menit / 60);
  const sisa = menit % 60;
  return gabungTeks(' ', [jam > 0 && `${jam} j`, (sisa > 0 || jam === 0) && `${sisa} m`]);
}

/** No patrol lasts that long. One that ends on another day so much later was continued, and its pause is no work. */
const DILANJUTKAN_MS = 12 * HOUR_MS;

/** "09.05–10.35 · 1 j 30 m", or "Mulai 09.05" while there is no end. Null without a start. */
export function rentangJamSesi(mulai: Teks, selesai: Teks): string | null {
  const awal = toInstant(mulai ?? NaN).getTime();
  const akhir = toInstant(selesai ?? NaN).getTime();
  if (Number.isNaN(awal)) return null;
  const jam = (waktu: number) => jamWita(waktu).replace(':', '.');
  if (Number.isNaN(akhir)) return `Mulai ${jam(awal)}`;
  if (akhir - awal >= DILANJUTKAN_MS && hariWita(akhir) !== hariWita(awal)) {
    return `${jam(awal)} – ${formatWita(akhir)} ${jam(akhir)}`;
  }
  const menit = Math.max(0, Math.round((akhir - awal) / MINUTE_MS));
  return `${jam(awal)}–${jam(akhir)} · ${teksDurasi(menit)}`;
}
