/** "satellite" and "kanvas_gelap" can't be chosen: older versions stored them, and the canvas takes the theme's colour. */
export type MapType = 'standard' | 'hybrid' | 'kanvas' | 'satellite' | 'kanvas_gelap';

export const MAP_TYPE_OPTIONS = [
  { key: 'standard', label: 'Peta', description: 'OpenStreetMap standar' },
  { key: 'hybrid', label: 'Satelit', description: 'Citra satelit + nama jalan' },
  { key: 'kanvas', label: 'Kanvas', description: 'Dasar kelabu polos — ikut tema terang/gelap' },
] as const;

export type PilihanPeta = (typeof MAP_TYPE_OPTIONS)[number]['key'];

/** Maps a map type to the choice that represents it in the picker. */
export function normalizeMapType<Nilai>(nilai: Nilai): Nilai | 'hybrid' | 'kanvas' {
  if (nilai === 'satellite') return 'hybrid';
  if (nilai === 'kanvas_gelap') return 'kanvas';
  return nilai;
}

/** A choice read back from storage, perhaps another version's. */
export function bacaMapType(tersimpan: unknown): MapType {
  const nilai = normalizeMapType(tersimpan);
  return MAP_TYPE_OPTIONS.find(({ key }) => key === nilai)?.key ?? 'standard';
}
