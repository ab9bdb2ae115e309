import type { RefObject } from 'react';

import type { MapType } from '@/shared/map/jenis-peta';

import type { HasilLapisanAset } from '../lapisan/aset/hasil';
import type { DimensiLayer, LayerFilter, LayerFilters } from '../saring/model';
import type { LayerOption } from '../lapisan/aset/opsi';
import type { LightboxMarkerHandle } from './LightboxMarker';
import type { PekerjaanGarduHandle } from './LembarPekerjaanGardu';
import type { PetunjukTiangHandle } from './PetunjukPerbesarTiang';

export type LembarPeta = 'aset' | 'peta' | null;

/** What the buttons and sheets of a home's map need, whichever home it is. */
export interface KontrolPeta {
  role: string | null;
  /** The home returns from a form by itself. */
  fokus: boolean;
  /** The asset layers that the role is offered, and the keys of those that are on. */
  opsiAset: readonly LayerOption[];
  layerBoleh: ReadonlySet<string>;
  ubahLayerAset: (layer: ReadonlySet<string>) => void;
  /** By what this user may narrow each layer, and what they have chosen. */
  dims: DimensiLayer;
  filters: LayerFilters;
  ubahFilter: (layer: string, filter: LayerFilter) => void;
  /** The layers' records before their filters. */
  filterData: HasilLapisanAset['asetFilterData'];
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
  /** Where the asset layers, which load by themselves, put what they have. */
  terimaAset: (hasil: HasilLapisanAset) => void;
  garduRef: RefObject<PekerjaanGarduHandle | null>;
  lightboxRef: RefObject<LightboxMarkerHandle | null>;
  petunjukTiangRef: RefObject<PetunjukTiangHandle | null>;
}
