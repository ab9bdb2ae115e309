import { useMemo } from 'react';

import { daftarSesiAktif, SLOT_KOSONG } from '@/features/inspeksi-rutin/aturan/sesi';
import { useSlotSesi } from '@/features/inspeksi-rutin/data/sesi';
import type { SesiInspeksi, Tier } from '@/features/inspeksi-rutin/rekaman';

/** What a pill calls a running patrol: beside that of the other tier, the tier is enough. */
export function judulPilSesi(tier: Tier, berdua: boolean): string {
  if (berdua) return `Tier ${tier}`;
  return tier === 2 ? 'Sesi Tier 2' : 'Sesi patroli';
}

/** The user's running patrols, the visual one first. None until they have been read from the phone. */
export function useSesiBerjalan(userId: string | null): SesiInspeksi[] {
  const slot = useSlotSesi(userId) ?? SLOT_KOSONG;
  return useMemo(() => daftarSesiAktif(slot), [slot]);
}
