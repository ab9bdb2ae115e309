import type { DeviceLocation } from '@/platform/location/types';
import { usePosisiUsang } from '@/shared/lokasi/use-posisi-usang';
import { useUserLocation } from '@/shared/lokasi/use-user-location';

interface PosisiKamera {
  posisi: DeviceLocation | null;
  refetch: () => Promise<void>;
}

/**
 * Where the phone is, for the photos. Somebody may put the phone away with the camera open and take it out again at the
 * next pole: without a new position the camera then has none, and warns.
 */
export function usePosisiKamera(): PosisiKamera {
  const { location, refetch } = useUserLocation({ tetapSaatKamera: true });
  const usang = usePosisiUsang(location);
  return { posisi: location === usang ? null : location, refetch };
}
