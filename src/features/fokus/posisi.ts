import { useMemo } from 'react';

import type { Letak } from '@/shared/geo/koordinat';
import { useUserLocation } from '@/shared/lokasi/use-user-location';

export interface PosisiFokus {
  /** Null before the first fix, and without the permission. */
  posisi: Letak | null;
  /** Looks anew at once, as accurately as the phone can. */
  segarkan: () => void;
}

/** The position that distances of the queue are measured from. It is looked at seldom, since the screen is open all day. */
export function usePosisiFokus(): PosisiFokus {
  const { location, refetch } = useUserLocation({
    accuracy: 'balanced',
    intervalMs: 30_000,
    distanceMeters: 50,
    minMoveMeters: 50,
  });
  const lat = location?.latitude;
  const lng = location?.longitude;
  return useMemo(
    () => ({
      posisi: lat === undefined || lng === undefined ? null : { lat, lng },
      segarkan: () => void refetch(),
    }),
    [lat, lng, refetch],
  );
}
