/** The screens' own accent, and the ground of their icon. */
export const WARNA_GANGGUAN = { aksen: '#B91C1C', latar: '#FEF2F2' } as const;

/** The card of outages without photos. */
export const WARNA_EVIDEN = '#B45309';

const PALET_KATEGORI = [
  ...['#2563eb', '#0891b2', '#7c3aed', '#a16207', '#16a34a'],
  ...['#f59e0b', '#db2777', '#0d9488', '#64748b', '#ef4444'],
];

/** The colour of a category, by its code. */
export function warnaKategori(kode: number): string {
  const nomor = Number.isFinite(kode) ? Math.trunc(kode) : 1;
  const banyak = PALET_KATEGORI.length;
  return PALET_KATEGORI[(((nomor - 1) % banyak) + banyak) % banyak]!;
}
