import { PetaNative } from '@/components/map/PetaNative';
import type { Koordinat } from '@/shared/geo/koordinat';
import type { MapType } from '@/shared/map/jenis-peta';

import { PinLokasi } from './PinLokasi';

interface PetaTitikProps extends Koordinat {
  zoom: number;
  mapType: MapType;
}

/** Brings the map renderer, which is large: to be loaded when a map is opened, never with a form. */
export function PetaTitik({ latitude, longitude, zoom, mapType }: PetaTitikProps) {
  return (
    <PetaNative mapType={mapType} pusatAwal={{ lat: latitude, lng: longitude }} zoomAwal={zoom}>
      <PinLokasi latitude={latitude} longitude={longitude} />
    </PetaNative>
  );
}
