import { useMemo } from 'react';

import type { Koordinat } from '@/shared/geo/koordinat';
import { useGarisJtm } from '@/shared/lokasi/garis-jtm';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';

import { saranSegmen, type SaranSegmen } from './saran-segmen';

interface SaranTerdekat {
  saran: readonly SaranSegmen[];
  /** The lines have been read. */
  siap: boolean;
}

/** Work areas to offer in a form: the segments whose lines pass near the point. Works without signal. */
export function useSaranSegmenTerdekat(titik: Koordinat | null, ulp: string | null): SaranTerdekat {
  const { lines, isLoading } = useGarisJtm();
  const penyulang = isiDaftar(useMasterPenyulang().data?.penyulang);
  const { latitude = NaN, longitude = NaN } = titik ?? {};
  const saran = useMemo(
    () => saranSegmen({ latitude, longitude }, ulp, { lines, penyulang }),
    [latitude, longitude, ulp, lines, penyulang],
  );
  return { saran, siap: !isLoading };
}
