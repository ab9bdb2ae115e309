import { files } from '@/platform/files';

import { kunciTile } from '../tile';

/** The tiles of the offline map, as "<z>/<x>/<y>.png". */
export const OFFLINE_TILES_DIR = `${files.documents}offline-tiles/`;

/** Null: the offline map has no such tile. */
const diingat = new Map<string, string | null>();

/** For after the offline map was replaced or removed. */
export const clearLocalTileCache = (): void => diingat.clear();

/** Undefined: nobody has looked yet. */
export const peekLocalTile = (z: number, x: number, y: number): string | null | undefined =>
  diingat.get(kunciTile(z, x, y));

/** A tile's file in the offline map. */
export async function findLocalTile(z: number, x: number, y: number): Promise<string | null> {
  const kunci = kunciTile(z, x, y);
  const diketahui = diingat.get(kunci);
  if (diketahui !== undefined) return diketahui;
  const uri = `${OFFLINE_TILES_DIR}${kunci}.png`;
  const info = await files.info(uri).catch(() => null);
  const hasil = info && uri;
  diingat.set(kunci, hasil);
  return hasil;
}
