import { getPendingFotoForLaporan } from '@/shared/foto-queue/queue/hitung';
import { yangTakTercantum } from '@/shared/laporan/antrean-rekaman';
import { bacaDariServer } from '@/shared/laporan/baca-server';
import { jagaSalinan } from '@/shared/laporan/jaga-salinan';
import { salinNomor } from '@/shared/laporan/nomor-salinan';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED } from '@/shared/mutation-queue/row';
import { bacaSalinan } from '@/shared/offline/offline-cache';

import { RESOURCE_LAPORAN_GARDU, TIPE_MUTASI_LAPORAN_GARDU } from '../rekaman';

/** Whether the copy was read before a photo arrived. Without a signal, a correction would ask for that photo again. */
async function kurangFoto(resourceId: string): Promise<boolean> {
  const foto = await getPendingFotoForLaporan(RESOURCE_LAPORAN_GARDU, resourceId, { includeRetained: true });
  const salinan = await bacaSalinan(RESOURCE_LAPORAN_GARDU, resourceId);
  return yangTakTercantum(foto, salinan?.data).some(({ sampai }) => sampai);
}

/** Reads what the server has made of what it has just accepted of an inspection. */
async function salinKeCacheOffline(resourceId: string): Promise<void> {
  const diterima = await getMutations({ resourceType: RESOURCE_LAPORAN_GARDU, resourceId, status: ACCEPTED });
  // Only the server knows the findings of what was corrected or cancelled. Where it doesn't answer, it is asked again later.
  if (diterima.some(({ type }) => type !== TIPE_MUTASI_LAPORAN_GARDU.simpan) || (await kurangFoto(resourceId))) {
    await bacaDariServer(RESOURCE_LAPORAN_GARDU, resourceId);
  }
  await salinNomor(RESOURCE_LAPORAN_GARDU, resourceId);
}

/** Keeps the offline copies of inspections up to date. Returns the function that ends it. */
export const jagaSalinanInspeksi = (): (() => void) => jagaSalinan(RESOURCE_LAPORAN_GARDU, salinKeCacheOffline);
