import type { MapViewProps } from '@/platform/map/types';
import { koordinatTerpakai } from '@/shared/geo/koordinat';
import { keZoomMl } from '@/shared/map/gaya';

import type { MapMarker } from './jenis';
import { ZOOM_MAKS } from './kamera';

/** Markers closer than this many degrees count as one place. */
const SATU_TEMPAT = 1e-7;

/** Computes the first view: the bounds of several markers, or else the centre that the screen gives. */
export function hitungPandanganAwal(
  markers: readonly (MapMarker | null | undefined)[],
  pusat: { lat: number; lng: number; zoom: number },
): MapViewProps['initialView'] {
  const lintang: number[] = [];
  const bujur: number[] = [];
  for (const marker of markers) {
    if (!marker || !koordinatTerpakai(marker.latitude, marker.longitude)) continue;
    lintang.push(marker.latitude);
    bujur.push(marker.longitude);
  }
  if (markers.length <= 1 || lintang.length === 0) {
    return { center: [pusat.lng, pusat.lat], zoom: keZoomMl(pusat.zoom) };
  }
  const [barat, timur] = batas(bujur);
  const [selatan, utara] = batas(lintang);
  if (timur - barat < SATU_TEMPAT && utara - selatan < SATU_TEMPAT)
    return { center: [barat, selatan], zoom: ZOOM_MAKS };
  return { bounds: [barat, selatan, timur, utara], padding: 40 };
}

/** Not `Math.min(...nilai)`, which fails for a very long list. */
function batas(nilai: readonly number[]): [terkecil: number, terbesar: number] {
  return nilai.reduce<[number, number]>(
    ([terkecil, terbesar], satu) => [Math.min(terkecil, satu), Math.max(terbesar, satu)],
    [Infinity, -Infinity],
  );
}
