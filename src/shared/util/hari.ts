import { DAY_MS } from './durasi';
import { toInstant } from './wita';

/**
 * Days of the phone's own calendar, written "YYYY-MM-DD", so that they sort and compare as plain texts. For days in WITA
 * there is `wita.ts`. Never write such a day with `toISOString`: east of UTC, local midnight is the day before there.
 */

const duaAngka = (nilai: number) => String(nilai).padStart(2, '0');

export function fmtYmd(tanggal: Date): string {
  return `${String(tanggal.getFullYear()).padStart(4, '0')}-${duaAngka(tanggal.getMonth() + 1)}-${duaAngka(tanggal.getDate())}`;
}

export function hariIniLokal(sekarang = Date.now()): string {
  return fmtYmd(new Date(sekarang));
}

export interface BagianHari {
  tahun: number;
  /** January is 1. */
  bulan: number;
  hari: number;
}

/** The three numbers at the start of a date text. Null when one is missing or 0. */
export function bagianHari(teks: string): BagianHari | null {
  const [tahun, bulan, hari] = teks.split('-').map((bagian) => parseInt(bagian, 10));
  return tahun && bulan && hari ? { tahun, bulan, hari } : null;
}

/** Local midnight of the day that a text begins with. A time behind the day is cut off, never converted. */
export function keTanggal(teks: string): Date | null {
  const bagian = bagianHari(teks.slice(0, 10));
  return bagian && new Date(bagian.tahun, bagian.bulan - 1, bagian.hari);
}

export function tambahHari(tanggal: Date, hari: number): Date {
  return new Date(tanggal.getFullYear(), tanggal.getMonth(), tanggal.getDate() + hari);
}

/** Monday is 0, Sunday 6. */
export function hariKeDalamMinggu(tanggal: Date): number {
  return (tanggal.getDay() + 6) % 7;
}

/** The Monday on or before a day. */
export function awalMinggu(tanggal: Date): Date {
  return tambahHari(tanggal, -hariKeDalamMinggu(tanggal));
}

/**
 * How many midnights lie between two times; negative when the second is the earlier one. The `selisihHari` for day texts, in
 * `hari-teks.ts`, takes the later day first.
 */
export function selisihHari(dari: Date, sampai: Date): number {
  return Math.round((tambahHari(sampai, 0).getTime() - tambahHari(dari, 0).getTime()) / DAY_MS);
}

/** "07:05" on the phone's clock; empty for what is no time. */
export function jamLokal(waktu: Date | string | number | null | undefined): string {
  const tanggal = toInstant(waktu ?? NaN);
  return Number.isNaN(tanggal.getTime()) ? '' : `${duaAngka(tanggal.getHours())}:${duaAngka(tanggal.getMinutes())}`;
}
