import { useEffect, useRef, type RefObject } from 'react';

import type { PetaBerandaHandle } from '@/features/beranda/peta/PetaBeranda';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { useSaringJaringanFokus } from '../../saring/toko';
import { sorotkan } from '../../sorot';
import { gerakKamera, type PeristiwaKamera } from './kamera';
import type { KerangkaFokusProps } from './props';

interface Opsi extends Pick<KerangkaFokusProps, 'markers' | 'lines' | 'posisi'> {
  peta: RefObject<PetaBerandaHandle | null>;
  /** Puts a place into the middle of what the top card and the sheet leave free. */
  offsetY: number;
  tinggiTerlihat: number;
}

const TANPA_GARIS: NonNullable<KerangkaFokusProps['lines']> = [];

/** Moves the map when something asks for it, and never by itself. Returns the function with which others ask. */
export function useKameraFokus(opsi: Opsi) {
  const { peta, offsetY, tinggiTerlihat, markers, lines = TANPA_GARIS, posisi } = opsi;
  /** Moves the map, and tells whether there was anywhere to go. */
  const gerakkan = useFungsiStabil((peristiwa: PeristiwaKamera): boolean => {
    const gerak = gerakKamera(peristiwa, { markers, lines });
    if (!gerak) return false;
    if ('sorot' in gerak) sorotkan(gerak.sorot);
    else peta.current?.flyTo(gerak.lat, gerak.lng, gerak.zoom, { offsetY, instant: gerak.instant });
    return true;
  });

  // The sheet tells its height right after it was drawn, and the first moves need it.
  const terukur = tinggiTerlihat > 0;
  const sudahAwal = useRef(false);
  const adaPusat = posisi !== null || markers.length > 0;
  const keAwal = useFungsiStabil(() => gerakkan({ jenis: 'awal', posisi }));
  useEffect(() => {
    if (adaPusat && terukur && !sudahAwal.current) sudahAwal.current = keAwal();
  }, [adaPusat, terukur, keAwal]);

  const versiTerapkan = useSaringJaringanFokus((toko) => toko.versiTerapkan);
  // After the jump: who switches the view with a filter on stays where the filter looks.
  useEffect(() => {
    if (terukur && versiTerapkan > 0) gerakkan({ jenis: 'saring', nilai: useSaringJaringanFokus.getState().nilai });
  }, [terukur, versiTerapkan, gerakkan]);

  return gerakkan;
}
