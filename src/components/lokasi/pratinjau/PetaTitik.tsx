import type { MapType } from '@/shared/map/jenis-peta';
import { PetaNative } from '@/shared/map/PetaNative';
import { useDirPetaOffline } from '@/shared/map/bundel-hooks';
import type { Koordinat } from '@/shared/util/koordinat';

import { PinLokasi } from './PinLokasi';

interface PetaTitikProps extends Koordinat {
  zoom: number;
  mapType: MapType;
}

/** Brings the map renderer, which is large: to be loaded when a map is opened, never with a form. */
export function PetaTitik({ latitude, longitude, zoom, mapType }: PetaTitikProps) {
  const dirOffline = useDirPetaOffline();
  return (
    <PetaNative mapType={mapType} pusatAwal={{ lat: latitude, lng: longitude }} zoomAwal={zoom} dirOffline={dirOffline}>
      <PinLokasi latitude={latitude} longitude={longitude} />
    </PetaNative>
  );
}
