/** What lies on a photo, or floats over the grid, is dark in every theme. */
export const WARNA_GALERI = {
  pita: 'rgba(0, 0, 0, 0.5)',
  tanda: 'rgba(0, 0, 0, 0.35)',
  bilah: '#1E293B',
  batal: '#FCA5A5',
} as const;
