import { MapAnnotation } from '@/platform/map';
import type { Koordinat } from '@/shared/geo/koordinat';

import { Pin } from '../Pin';

/** The pin on a map of the renderer. */
export function PinLokasi({ latitude, longitude }: Koordinat) {
  return (
    <MapAnnotation at={[longitude, latitude]} anchor="bottom" passThrough>
      <Pin />
    </MapAnnotation>
  );
}
