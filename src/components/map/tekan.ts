import type { LngLat, MapFeature } from '@/platform/map/types';

import { jarakTepi } from './ikon';

/** Ranks the features under a finger, to decide which one was tapped. */
function peringkat({ properties }: MapFeature): number {
  if (properties?.cluster) return 4;
  if (properties?.k === 'w') return 3;
  return properties?.k === 'p' ? 2 : 1;
}

/** A line that leaves its tile and comes back has several parts. */
function bagianGaris({ geometry }: MapFeature) {
  if (geometry.type === 'MultiLineString') return geometry.coordinates;
  return geometry.type === 'LineString' ? [geometry.coordinates] : [];
}

/** The distance to a feature, in degrees of latitude. */
function jarakKeFitur(fitur: MapFeature, [lng, lat]: LngLat): number {
  const { geometry } = fitur;
  const skala = Math.cos((lat * Math.PI) / 180);
  const dariKetukan = ([x = 0, y = 0]: readonly number[]): [number, number] => [(x - lng) * skala, y - lat];
  if (geometry.type === 'Point') return Math.hypot(...dariKetukan(geometry.coordinates));
  const bagian = bagianGaris(fitur).filter((satu) => satu.length > 1);
  return Math.min(...bagian.map((satu) => jarakTepi(satu.map(dariKetukan), 0, 0, false)));
}

/** The nearest one, or among markers the nearest of the most important kind. Of equals the first. */
export function pilihFitur(
  fitur: readonly MapFeature[],
  ketukan: LngLat,
  { berperingkat }: { berperingkat: boolean },
): MapFeature | undefined {
  let terbaik: { fitur: MapFeature; tingkat: number; jarak: number } | undefined;
  for (const satu of fitur) {
    const tingkat = berperingkat ? peringkat(satu) : 0;
    const jarak = jarakKeFitur(satu, ketukan);
    if (!terbaik || tingkat > terbaik.tingkat || (tingkat === terbaik.tingkat && jarak < terbaik.jarak)) {
      terbaik = { fitur: satu, tingkat, jarak };
    }
  }
  return terbaik?.fitur;
}

/** Wraps a longitude into -180 to 180. Panning around the world gives larger ones. */
export const bungkusBujur = (bujur: number) => ((((bujur + 180) % 360) + 360) % 360) - 180;
