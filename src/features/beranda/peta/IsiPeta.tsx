import { OSMMap } from '@/components/map/OSMMap';
import type { OSMMapProps } from '@/components/map/props';

/** Where a map begins that knows neither the user's position nor any record. */
const PANDANGAN_BAWAAN = { centerLat: -1, centerLng: 122.8, zoom: 10 };

/** The map itself. It has a file of its own, so that the homes load it after everything else. */
export function IsiPeta(props: OSMMapProps) {
  return <OSMMap {...PANDANGAN_BAWAAN} {...props} />;
}
