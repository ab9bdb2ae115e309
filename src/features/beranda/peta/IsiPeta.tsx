import { OSMMap } from '@/components/map/OSMMap';
import type { OSMMapProps } from '@/components/map/props';

/**
 * The map itself. It has a file of its own, so that the homes load it after everything else. One that is given neither the
 * user's position nor a record begins with the view of the service area.
 */
export function IsiPeta({ centerLat = -1, centerLng = 122.8, zoom = 10, ...props }: OSMMapProps) {
  return <OSMMap {...props} centerLat={centerLat} centerLng={centerLng} zoom={zoom} />;
}
