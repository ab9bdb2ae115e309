import { useEffect } from 'react';
import { create } from 'zustand';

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

const BELUM_DIBACA: GarisJtm = { lines: [], isLoading: true };

// A store and not a registered hook: the feature's script may arrive after a form has been drawn.
const useSumber = create(() => ({ garis: BELUM_DIBACA, pembaca: 0 }));

const hitungPembaca = (beda: number) => useSumber.setState(({ pembaca }) => ({ pembaca: pembaca + beda }));

/** For the feature that keeps the network: hands its lines over. Returns the function that takes them back. */
export function setGarisJtm(garis: GarisJtm): () => void {
  useSumber.setState({ garis });
  return () => useSumber.setState({ garis: BELUM_DIBACA });
}

/** Whether a screen wants the lines now. They are large, so nobody reads them before. */
export const useGarisJtmDiminta = (): boolean => useSumber(({ pembaca }) => pembaca > 0);

/** The lines that this phone holds. */
export function useGarisJtm(): GarisJtm {
  useEffect(() => {
    hitungPembaca(1);
    return () => hitungPembaca(-1);
  }, []);
  return useSumber(({ garis }) => garis);
}
