/*
 * Holds the order and labels of a book's sections, and picks those to show by which blocks of the
 * book are null.
 */
import type { BukuPenyulang } from './rekaman';

const SEMUA_BAGIAN = [
  { key: 'ringkasan', label: 'Ringkasan' },
  { key: 'peta', label: 'Jaringan' },
  { key: 'gangguan', label: 'Gangguan' },
  { key: 'temuan', label: 'Temuan & WO' },
  { key: 'pemeliharaan', label: 'Pemeliharaan' },
  { key: 'gardu', label: 'Gardu' },
  { key: 'zona', label: 'Per zona' },
] as const;

export type BagianBuku = (typeof SEMUA_BAGIAN)[number];
export type KunciBagian = BagianBuku['key'];

/** The sections of a book. What the user's role doesn't open is left out. */
export function bagianTampil({ gangguan, row, p0, kms, inspeksi, gardu }: BukuPenyulang): BagianBuku[] {
  // A key missing here counts as shown, by the ?? true below. Maintenance stays while one of its
  // four blocks isn't null.
  const ada: Partial<Record<KunciBagian, boolean>> = {
    gangguan: gangguan !== null,
    pemeliharaan: [row, p0, kms, inspeksi].some((blok) => blok !== null),
    gardu: gardu !== null,
  };
  return SEMUA_BAGIAN.filter(({ key }) => ada[key] ?? true);
}
