import type { LngLatBounds } from '@/platform/map/types';
import { koordinatTerpakai, type LatLng, type Letak } from '@/shared/geo/koordinat';

/** A line to draw. One with fewer than two points is left out. */
export interface GarisJalur {
  id: string;
  coords: readonly LatLng[];
  color?: string;
  tipis?: boolean;
  dashed?: boolean;
  /** The title and the lines of its card. */
  label?: string;
  sub?: readonly string[];
}

export interface TitikJalur extends Letak {
  id: string;
  color?: string;
  label?: string;
  sub?: string;
}

/** The whole country, for a map that has nothing to show. */
export const PANDANGAN_KOSONG = { lat: -2.5, lng: 118, zoom: 5 };

/** The smallest box around all points on Earth of some lines, or null without any. */
export function kotakSekitar(jalur: readonly (readonly LatLng[])[]): LngLatBounds | null {
  let [barat, selatan, timur, utara] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const coords of jalur) {
    for (const [lat, lng] of coords) {
      if (!koordinatTerpakai(lat, lng)) continue;
      barat = Math.min(barat, lng);
      selatan = Math.min(selatan, lat);
      timur = Math.max(timur, lng);
      utara = Math.max(utara, lat);
    }
  }
  return barat <= timur ? [barat, selatan, timur, utara] : null;
}
