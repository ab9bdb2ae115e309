import { useEffect, useState } from 'react';

import { appState } from '@/platform/app-state';
import type { DeviceLocation } from '@/platform/location/types';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

/**
 * The position that was known when the phone was put away for a minute or more. It may be that of the last pole, and no
 * report or photo may take it for the place where the phone is now.
 */
export function usePosisiUsang(posisi: DeviceLocation | null): DeviceLocation | null {
  const [usang, setUsang] = useState<DeviceLocation | null>(null);
  const tandaiUsang = useFungsiStabil(() => setUsang(posisi));

  useEffect(() => {
    let pergiPada: number | null = null;
    return appState.subscribe((keadaan) => {
      if (keadaan !== 'active') pergiPada ??= Date.now();
      else if (pergiPada !== null) {
        if (Math.abs(Date.now() - pergiPada) >= MINUTE_MS) tandaiUsang();
        pergiPada = null;
      }
    });
  }, [tandaiUsang]);

  return usang;
}
