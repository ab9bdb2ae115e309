import { findLocalTile, peekLocalTile } from './tile-lokal';
import { peekTileUnduhan, unduhTile } from './unduhan-tile';

/** A tile as a file: from the offline map, else downloaded. Never fails; null when it can't be had. */
export async function resolveTile(z: number, x: number, y: number): Promise<string | null> {
  return (await findLocalTile(z, x, y)) ?? unduhTile(z, x, y);
}

/** The same at once, for tiles that were asked for before. Undefined: nobody has asked yet. */
export function peekTile(z: number, x: number, y: number): string | null | undefined {
  const lokal = peekLocalTile(z, x, y);
  return lokal === null ? peekTileUnduhan(z, x, y) : lokal;
}
