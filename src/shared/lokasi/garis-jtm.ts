import type { LatLng } from '@/shared/geo/koordinat';

/** One segment of the medium-voltage network, as it's drawn on a map. */
export interface JtmLine {
  id: string;
  up3: string | null;
  ulp: string | null;
  penyulang: string | null;
  zona: string | null;
  segmen: string | null;
  /** May be empty. */
  coords: readonly LatLng[];
}

interface GarisJtm {
  lines: readonly JtmLine[];
  /** Nothing has been read yet. */
  isLoading: boolean;
}

const TANPA_GARIS: GarisJtm = { lines: [], isLoading: false };
let useSumber = () => TANPA_GARIS;

/** For the feature that keeps the network: its hook, once, before the first screen is drawn. */
export function setSumberGarisJtm(useGaris: () => GarisJtm): void {
  useSumber = useGaris;
}

/** The lines that this phone holds. None until a feature provides them. */
export const useGarisJtm = (): GarisJtm => useSumber();
