import type { RefObject } from 'react';

import type { MapType } from '@/shared/map/jenis-peta';

import type { LayerAset } from '../lapisan/aset/use-layer-aset';
import type { PekerjaanGarduHandle } from './LembarPekerjaanGardu';
import type { LightboxMarkerHandle } from './LightboxMarker';
import type { PetunjukTiangHandle } from './PetunjukPerbesarTiang';

export type LembarPeta = 'aset' | 'peta' | null;

/** What the buttons and sheets of a home's map need, whichever home it is. */
export interface KontrolPeta {
  role: string | null;
  /** The home returns from a form by itself. */
  fokus: boolean;
  layer: LayerAset;
  mapType: MapType;
  ubahMapType: (jenis: MapType) => void;
  lembar: LembarPeta;
  setLembar: (lembar: LembarPeta) => void;
  lokasiSaya: () => void;
  mencariLokasi: boolean;
  tiangAktif: boolean;
  perbesarKeTiang: () => void;
  /** The home's own layers need the register of substations. */
  butuhGarduLain: boolean;
  garduRef: RefObject<PekerjaanGarduHandle | null>;
  lightboxRef: RefObject<LightboxMarkerHandle | null>;
  petunjukTiangRef: RefObject<PetunjukTiangHandle | null>;
}
