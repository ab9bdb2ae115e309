import { create } from 'zustand';

import type { MapLine, MapMarker, MapTitik } from '@/components/map/jenis';
import type { LocalGardu } from '@/features/gardu/rekaman';

/** What the asset layers give to a home's map. What is off is empty. */
export interface HasilLapisanAset {
  /** The whole register, whatever the user's units and filters. */
  gardus: readonly LocalGardu[];
  /** By the code as it is stored, with the photos of the register's own table. */
  garduByKode: ReadonlyMap<string, LocalGardu>;
  garduMarkers: readonly MapMarker[];
  jtmLines: readonly MapLine[];
  tiangTitik: readonly MapTitik[];
  /** Each layer's records before its filter. */
  asetFilterData: Readonly<Record<'gardu' | 'jtm' | 'tiang', readonly object[]>>;
  jtmMemuat: boolean;
}

const TANPA_ASET: HasilLapisanAset = {
  gardus: [],
  garduByKode: new Map(),
  garduMarkers: [],
  jtmLines: [],
  tiangTitik: [],
  asetFilterData: { gardu: [], jtm: [], tiang: [] },
  jtmMemuat: false,
};

/** What the asset layers have now. Their code puts it here, and loads only when one of them is on. */
export const useHasilAset = create(() => TANPA_ASET);

/** Hands over what the layers have. Returns the function that takes it back, unless something newer is there. */
export function setHasilAset(hasil: HasilLapisanAset): () => void {
  useHasilAset.setState(hasil, true);
  return () => {
    if (useHasilAset.getState() === hasil) useHasilAset.setState(TANPA_ASET, true);
  };
}
