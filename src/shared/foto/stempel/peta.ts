import { resolveTile } from '@/shared/map/offline/tile-berkas';
import { tileMenutupi } from '@/shared/map/tile';

const ZOOM_PETA = 15;

/** The map ends here, short of the poles. */
const LINTANG_PETA = 85;

/** A tile's file, and where its upper left corner lies in the minimap. */
export interface UbinPeta {
  uri: string;
  kiri: number;
  atas: number;
}

/**
 * The tiles of a square map with the position in its middle. Null for a position that isn't on the map, and when any
 * tile can't be had: half a map would mislead. Never rejects.
 */
export async function ubinPeta(latitude: number, longitude: number, sisi: number): Promise<UbinPeta[] | null> {
  if (!(Math.abs(latitude) <= LINTANG_PETA && Math.abs(longitude) <= 180)) return null;
  const dicari = tileMenutupi({ latitude, longitude, zoomTampil: ZOOM_PETA, lebar: sisi, tinggi: sisi });
  const ubin = await Promise.all(
    dicari.map(async ({ z, x, y, kiri, atas }) => ({ uri: await resolveTile(z, x, y), kiri, atas })),
  );
  return ubin.every((satu): satu is UbinPeta => satu.uri !== null) ? ubin : null;
}
