import { fmtAngka, persen } from '@/shared/util/angka';

import type { HitunganTemuan, RingkasanTemuan } from '../rekaman';

/** Stands for a figure whose source is missing. */
export const TANPA_ANGKA = '—';

export const angkaAtauStrip = (nilai: number | null | undefined): string =>
  nilai === null || nilai === undefined ? TANPA_ANGKA : fmtAngka(nilai);

/** A share with exactly so many decimals: "66,7%". "—" when there is no whole to take it of. */
export function pct(bagian: number, seluruh: number, desimal = 0): string {
  return persen(bagian, seluruh, desimal) ?? TANPA_ANGKA;
}

/** "ULP KOTA-2" as "Ulp Kota-2". */
export const titel = (nama: string | null | undefined): string =>
  (nama ?? '').toLowerCase().replace(/\w+/g, (kata) => kata.charAt(0).toUpperCase() + kata.slice(1));

/** The findings that aren't closed. */
export const terbuka = ({ belum, ditugaskan, menunggu }: HitunganTemuan): number => belum + ditugaskan + menunggu;

/** Whether units are compared with one another. Within a single one, its feeders are. */
export const modeUlp = ({ perUlp }: RingkasanTemuan): boolean => perUlp.length > 1;

/** A median of fewer findings says nothing. */
export const MIN_SAMPEL_KECEPATAN = 10;

export interface Kelompok {
  label: string;
  n: number;
}

/** How many items have each key, the most frequent first. Items without one aren't counted. */
export function hitungPer<T>(items: readonly T[], kunci: (item: T) => string | null | undefined): Kelompok[] {
  const perLabel = new Map<string, number>();
  for (const item of items) {
    const label = kunci(item)?.trim();
    if (label) perLabel.set(label, (perLabel.get(label) ?? 0) + 1);
  }
  return [...perLabel].map(([label, n]) => ({ label, n })).sort((a, b) => b.n - a.n);
}

/** The width of a column of figures, so that none of them is cut short. */
export function lebarKolomAngka(judul: string, sel: readonly string[], skala = 1): number {
  const terpanjang = Math.max(0, ...sel.map((teks) => teks.length));
  return Math.ceil(Math.max(24, judul.length * 6.4, terpanjang * 6.8) * skala);
}
