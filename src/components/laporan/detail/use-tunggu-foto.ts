import { createContext, use } from 'react';

import { sedangDiperiksa } from '@/shared/laporan/alur';
import type { Laporan } from '@/shared/laporan/rekaman';
import { usePolling } from '@/shared/network/polling';
import { DAY_MS } from '@/shared/util/durasi';
import { changedAt } from '@/shared/versi/seen-version';

const JEDA_AWAL_MS = 5000;
const JEDA_TERPANJANG_MS = 60_000;

/** So long the phone of a report's author keeps a photo that the server has refused. */
const DITUNGGU_MS = 7 * DAY_MS;

/**
 * Whether photos that a report lacks may still arrive. Its record doesn't say whether there ever were any: an old report may have none.
 * So they are waited for only in the first days after its last change.
 */
export const masihMenungguFoto = (laporan: object, sekarang: number): boolean =>
  sekarang - changedAt(laporan) < DITUNGGU_MS;

/** Reads the report of the screen around it again. Null where no photo is waited for any more. */
export const MuatUlangLaporan = createContext<(() => Promise<void>) | null>(null);

export const useFotoDitunggu = (): boolean => use(MuatUlangLaporan) !== null;

/** Stands in the place of a photo that the module's form demands. Whoever made the report sees it: the photo is on his phone. */
export const useTeksTanpaFoto = () => (useFotoDitunggu() ? 'Foto belum sampai' : 'Belum ada foto');

/** Stands where most reports have a photo, though no form demands one. */
export const MUNGKIN_MENYUSUL = 'mungkin belum sampai';

/** Whether such a photo may still come, for all this user knows. Whoever made the report knows that he has taken none. */
export const mungkinMenyusul = (
  { status, createdBy }: Pick<Laporan, 'status' | 'createdBy'>,
  userId?: string,
): boolean => sedangDiperiksa(status) && createdBy !== userId;

/** Reads the report again and again while photos are missing. Nothing else tells the approver's phone that they have arrived. */
export function useTungguFoto(kurang: boolean): void {
  const muatUlang = use(MuatUlangLaporan);
  usePolling(() => muatUlang?.().then(() => false), JEDA_AWAL_MS, {
    enabled: kurang && muatUlang !== null,
    maxIntervalMs: JEDA_TERPANJANG_MS,
    pauseWhenBlurred: true,
  });
}
