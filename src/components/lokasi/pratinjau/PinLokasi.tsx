import { MapAnnotation } from '@/platform/map';
import type { Koordinat } from '@/shared/geo/koordinat';

import { Pin } from '../Pin';

/** The pin on a map of the renderer. */
export function PinLokasi({ latitude, longitude }: Koordinat) {
  return (
    <MapAnnotation id="lokasi" at={[longitude, latitude]} anchor="bottom" passThrough>
      <Pin />
    </MapAnnotation>
  );
}
