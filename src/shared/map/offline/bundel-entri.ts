export const MAKS_NAMA = 64;
const NAMA_TILE = /^\d{1,2}\/\d{1,8}\/\d{1,8}\.png$/;
const NAMA_JSON = /^[A-Za-z0-9_-]{1,40}\.json$/;

/** Whether an entry may be written under its name: only tiles, and JSON files beside them. */
export function isSafeTileEntry(nama: unknown): boolean {
  if (typeof nama !== 'string' || nama.length < 1 || nama.length > MAKS_NAMA) return false;
  // The patterns allow none of it; who loosens them one day finds the folder still closed.
  if (/[\\\0]/.test(nama) || nama.startsWith('/')) return false;
  if (nama.split('/').some((bagian) => ['', '.', '..'].includes(bagian))) return false;
  return NAMA_TILE.test(nama) || NAMA_JSON.test(nama);
}
