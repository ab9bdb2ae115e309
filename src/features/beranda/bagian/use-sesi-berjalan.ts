import { useMemo } from 'react';

import { daftarSesiAktif, SLOT_KOSONG } from '@/features/inspeksi-rutin/aturan/sesi';
import { useSlotSesi } from '@/features/inspeksi-rutin/data/sesi';
import type { SesiInspeksi } from '@/features/inspeksi-rutin/rekaman';

/** The user's running patrols, the visual one first. None until they have been read from the phone. */
export function useSesiBerjalan(userId: string | null): SesiInspeksi[] {
  const slot = useSlotSesi(userId) ?? SLOT_KOSONG;
  return useMemo(() => daftarSesiAktif(slot), [slot]);
}
