import { createContext, use } from 'react';

import { usePolling } from '@/shared/network/polling';

const JEDA_AWAL_MS = 5000;
const JEDA_TERPANJANG_MS = 60_000;

/** Stands in the place of a photo that the module's form demands. Whoever made the report sees it: the photo is on his phone. */
export const FOTO_BELUM_SAMPAI = 'Foto belum sampai';

/** Reads the report of the screen around it again. */
export const MuatUlangLaporan = createContext(() => Promise.resolve());

/** Reads the report again and again while photos are missing. Nothing else tells the approver's phone that they have arrived. */
export function useTungguFoto(kurang: boolean): void {
  const muatUlang = use(MuatUlangLaporan);
  usePolling(() => muatUlang().then(() => false), JEDA_AWAL_MS, {
    enabled: kurang,
    maxIntervalMs: JEDA_TERPANJANG_MS,
    pauseWhenBlurred: true,
  });
}
