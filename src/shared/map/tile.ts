import { sumberPeta } from '@/config/peta';
import { deviceFacts } from '@/platform/device';

/** Pixels of a tile's side. */
export const UKURAN_TILE = 256;

export const TEMPLAT_TILE_PETA = `${sumberPeta.osmUrl}/{z}/{x}/{y}.png`;

/** Short enough for a stamp on a photo. */
export const ATRIBUSI_TILE = 'OSM';

/** The tile server refuses apps that don't say who they are. */
export const USER_AGENT_TILE = `Dorirur/${deviceFacts().appVersion ?? '0.0.0'} (+${sumberPeta.webUrl}; contact: ${sumberPeta.kontak})`;

/** The map has no tiles beyond this latitude, north or south. */
const BATAS_LINTANG = 85.05112878;

export function tileUrl(z: number, x: number, y: number): string {
  return TEMPLAT_TILE_PETA.replace('{z}', `${z}`).replace('{x}', `${x}`).replace('{y}', `${y}`);
}

/** "5/25/16", by which tiles are remembered. */
export const kunciTile = (z: number, x: number, y: number): string => `${z}/${x}/${y}`;

interface Titik {
  x: number;
  y: number;
}

/** A position in tiles, counted from the map's north-western corner. */
function posisiTile(latitude: number, longitude: number, zoom: number): Titik {
  const phi = (Math.max(-BATAS_LINTANG, Math.min(BATAS_LINTANG, latitude)) * Math.PI) / 180;
  const n = 2 ** zoom;
  return {
    x: ((longitude + 180) / 360) * n,
    y: ((1 - Math.log(Math.tan(phi) + 1 / Math.cos(phi)) / Math.PI) / 2) * n,
  };
}

/** A position in pixels, counted from the map's north-western corner. */
export function pikselDunia(latitude: number, longitude: number, zoom: number, ukuran = UKURAN_TILE): Titik {
  const { x, y } = posisiTile(latitude, longitude, zoom);
  return { x: x * ukuran, y: y * ukuran };
}

/** The reverse of `pikselDunia`. */
export function koordinatPiksel({ x, y }: Titik, zoom: number): { latitude: number; longitude: number } {
  const dunia = UKURAN_TILE * 2 ** zoom;
  const latitude = (Math.atan(Math.sinh(Math.PI * (1 - (2 * y) / dunia))) * 180) / Math.PI;
  return { latitude, longitude: (x / dunia) * 360 - 180 };
}

export interface TileMenutupi {
  z: number;
  x: number;
  y: number;
  /** Where in the box it's drawn, in pixels; tiles reach beyond its edges. */
  kiri: number;
  atas: number;
  /** The side at which it's drawn. */
  ukuran: number;
}

interface Kotak {
  /** What is shown in the middle. */
  latitude: number;
  longitude: number;
  zoomTampil: number;
  /** Pixels. */
  lebar: number;
  tinggi: number;
  /** Takes tiles of a lower zoom and enlarges them. */
  zoomTile?: number;
}

/** The tiles that cover a box, row by row from the top. */
export function tileMenutupi({ latitude, longitude, zoomTampil, lebar, tinggi, zoomTile }: Kotak): TileMenutupi[] {
  if (!(lebar > 0) || !(tinggi > 0)) return [];
  const z = Math.min(zoomTile ?? zoomTampil, zoomTampil);
  const ukuran = UKURAN_TILE * 2 ** (zoomTampil - z);
  const tengah = pikselDunia(latitude, longitude, z, ukuran);
  const [kiri, atas] = [tengah.x - lebar / 2, tengah.y - tinggi / 2];

  const n = 2 ** z;
  const hasil: TileMenutupi[] = [];
  for (let baris = Math.max(0, Math.floor(atas / ukuran)); baris < Math.min(n, (atas + tinggi) / ukuran); baris++) {
    for (let kolom = Math.floor(kiri / ukuran); kolom < (kiri + lebar) / ukuran; kolom++) {
      hasil.push({
        z,
        x: ((kolom % n) + n) % n,
        y: baris,
        kiri: Math.round(kolom * ukuran - kiri),
        atas: Math.round(baris * ukuran - atas),
        ukuran,
      });
    }
  }
  return hasil;
}
