import { koordinatTerpakai } from '@/shared/geo/koordinat';
import { petakanBertahap, type Bertahap } from '@/shared/util/bertahap';
import { ingatPerObjek } from '@/shared/util/ingat';

import type { MapMarker } from './jenis';
import { keRgbaGpu, WARNA_MARKER, warnaAman } from './warna';

interface FiturMarker {
  json: string;
  /** Name of its symbol; dots have none. */
  ikon: string;
}

const HURUF: Readonly<Record<string, string>> = { gardu: 'g', wo: 'w' };

/** A marker that a list keeps is written as text once, however often the list changes around it. */
export const fiturMarker = ingatPerObjek(({ id, kind, latitude, longitude, color }: MapMarker): FiturMarker => {
  const warna = warnaAman(color) ?? WARNA_MARKER;
  const k = HURUF[kind ?? ''] ?? 'p';
  const ikon = k === 'p' ? '' : `ikon-${k}-${warna}`;
  return { json: fiturTitik(longitude, latitude, { id, k, w: keRgbaGpu(warna), ik: ikon }), ikon };
});

export function fiturTitik(lng: number, lat: number, properties: object): string {
  return JSON.stringify({ type: 'Feature', geometry: { type: 'Point', coordinates: [lng, lat] }, properties });
}

export function koleksiJson(fitur: readonly string[]): string {
  return `{"type":"FeatureCollection","features":[${fitur.join(',')}]}`;
}

export interface DataMarker {
  perId: ReadonlyMap<string, MapMarker>;
  data: string;
  /** Names of all symbols, sorted, one a line: equal texts need the same pictures. */
  ikon: string;
}

/** Of two markers with one id the later one counts, in its place. */
export function* susunMarker(markers: readonly (MapMarker | null | undefined)[]): Bertahap<DataMarker> {
  const perId = new Map<string, MapMarker>();
  for (const marker of markers) {
    if (!marker?.id || !koordinatTerpakai(marker.latitude, marker.longitude)) continue;
    perId.delete(marker.id);
    perId.set(marker.id, marker);
  }
  const fitur = yield* petakanBertahap([...perId.values()], fiturMarker);
  const ikon = new Set(fitur.map((satu) => satu.ikon).filter(Boolean));
  return { perId, data: koleksiJson(fitur.map(({ json }) => json)), ikon: [...ikon].sort().join('\n') };
}
