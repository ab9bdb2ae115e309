import { bagiPer } from '@/shared/util/bagi';
import { keTanggal, selisihHari } from '@/shared/util/hari';
import { naik } from '@/shared/util/urutan';
import { formatTanggalLengkap } from '@/shared/util/wita';

/** Rows under one header. Titles are distinct within a list. */
export interface Seksi<T> {
  title: string;
  data: readonly T[];
}

/** A section for each day, the newest first, and last one with an empty title for the rows without a date. */
export function groupByTanggal<T>(rows: readonly T[], tanggal: (row: T) => unknown): Seksi<T>[] {
  const hari = (row: T) => {
    const teks = tanggal(row);
    return typeof teks === 'string' && teks.length >= 10 ? teks.slice(0, 10) : '';
  };
  return [...bagiPer(rows, hari)].map(([title, data]) => ({ title, data })).sort((a, b) => naik(b.title, a.title));
}

/** "Senin, 4 Agustus 2025", and for the last week how long ago that is. */
export function judulHari(hari: string, sekarang: number): { label: string; sub?: string } {
  const tanggal = keTanggal(hari);
  if (!tanggal) return { label: hari || 'Tanpa tanggal' };
  const label = formatTanggalLengkap(hari);
  const lalu = selisihHari(tanggal, new Date(sekarang));
  if (lalu === 0) return { label, sub: 'Hari ini' };
  if (lalu === 1) return { label, sub: 'Kemarin' };
  return lalu >= 2 && lalu <= 7 ? { label, sub: `${lalu} hari lalu` } : { label };
}

/** A list cut into rows of a grid. The last one may be shorter. */
export function pasangGrid<T>(items: readonly T[], sebaris = 2): T[][] {
  const jumlahBaris = Math.ceil(items.length / sebaris);
  return Array.from({ length: jumlahBaris }, (_, baris) => items.slice(baris * sebaris, (baris + 1) * sebaris));
}

/** What a recycling list draws. Entries of one type reuse each other's views. */
export type EntriDaftar<T, S> =
  | { type: 'header'; key: string; seksi: S }
  | { type: 'row'; key: string; item: T; pertama: boolean; terakhir: boolean }
  | { type: 'grid'; key: string; pasang: T[] };

interface OpsiRatakan<T> {
  grid: boolean;
  berkepala: boolean;
  /** What tells a row from all others of the list. */
  kunci: (row: T) => string;
}

/** Sections as one flat list, with the positions of its headers. */
export function ratakanSeksi<T, S extends Seksi<T>>(
  semua: readonly (S & Seksi<T>)[],
  { grid, berkepala, kunci }: OpsiRatakan<T>,
): { data: EntriDaftar<T, S>[]; sticky: number[] } {
  const data: EntriDaftar<T, S>[] = [];
  const sticky: number[] = [];
  for (const seksi of semua) {
    if (berkepala) {
      sticky.push(data.length);
      data.push({ type: 'header', key: `h:${seksi.title}`, seksi });
    }
    const rows: readonly T[] = seksi.data;
    if (grid) {
      for (const pasang of pasangGrid(rows)) data.push({ type: 'grid', key: kunci(pasang[0]!), pasang });
    } else {
      rows.forEach((item, index) => {
        data.push({ type: 'row', key: kunci(item), item, pertama: index === 0, terakhir: index === rows.length - 1 });
      });
    }
  }
  return { data, sticky };
}
