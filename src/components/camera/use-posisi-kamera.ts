import { useEffect, useState } from 'react';

import { appState } from '@/platform/app-state';
import type { DeviceLocation } from '@/platform/location/types';
import { useUserLocation } from '@/shared/lokasi/use-user-location';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

interface PosisiKamera {
  posisi: DeviceLocation | null;
  refetch: () => Promise<void>;
}

/**
 * Where the phone is, for the photos. Somebody may put the phone away with the camera open and take it out again at the
 * next pole. The position from before then counts for nothing: its photo would carry the wrong place, and no warning.
 */
export function usePosisiKamera(): PosisiKamera {
  const { location, refetch } = useUserLocation({ tetapSaatKamera: true });
  const [usang, setUsang] = useState<DeviceLocation | null>(null);
  const buangPosisi = useFungsiStabil(() => setUsang(location));

  useEffect(() => {
    let pergiPada: number | null = null;
    return appState.subscribe((keadaan) => {
      if (keadaan !== 'active') pergiPada ??= Date.now();
      else if (pergiPada !== null) {
        if (Math.abs(Date.now() - pergiPada) >= MINUTE_MS) buangPosisi();
        pergiPada = null;
      }
    });
  }, [buangPosisi]);

  return { posisi: location === usang ? null : location, refetch };
}
