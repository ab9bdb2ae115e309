import { getPendingFotoForLaporan } from '@/shared/foto-queue/queue/hitung';
import { yangTakTercantum } from '@/shared/laporan/antrean-rekaman';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { jagaSalinan } from '@/shared/laporan/jaga-salinan';
import { salinNomor } from '@/shared/laporan/nomor-salinan';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { bacaSalinan, cacheDetail } from '@/shared/offline/offline-cache';
import { parseJson } from '@/shared/util/json';

import { BACAAN_INSPEKSI_GARDU } from '../api';
import { RESOURCE_LAPORAN_GARDU, TIPE_MUTASI_LAPORAN_GARDU } from '../rekaman';

/** Whether the copy was read before a photo arrived. Without a signal, a correction would ask for that photo again. */
async function kurangFoto(resourceId: string): Promise<boolean> {
  const foto = await getPendingFotoForLaporan(RESOURCE_LAPORAN_GARDU, resourceId, { includeRetained: true });
  const salinan = await bacaSalinan(RESOURCE_LAPORAN_GARDU, resourceId);
  return yangTakTercantum(foto, salinan?.data).some(({ sampai }) => sampai);
}

/** Keeps an inspection that the server has just accepted, unless there is a whole copy of it. */
async function salinKeCacheOffline(resourceId: string): Promise<void> {
  const diterima = await getMutations({ resourceType: RESOURCE_LAPORAN_GARDU, resourceId, status: 'sync_scheduled' });
  const simpan = diterima.find(({ type }) => type === TIPE_MUTASI_LAPORAN_GARDU.simpan);
  const snapshot = parseJson(simpan?.optimistic_snapshot ?? '');
  if (snapshot && !(await bacaSalinan(RESOURCE_LAPORAN_GARDU, resourceId))) {
    await cacheDetail(RESOURCE_LAPORAN_GARDU, resourceId, snapshot);
  }
  // What was corrected or cancelled is known only to the server.
  if (diterima.some(({ type }) => type !== TIPE_MUTASI_LAPORAN_GARDU.simpan) || (await kurangFoto(resourceId))) {
    await bacaTerbaru(BACAAN_INSPEKSI_GARDU, resourceId);
  }
  await salinNomor(RESOURCE_LAPORAN_GARDU, resourceId);
}

/** Keeps the offline copies of inspections up to date. Returns the function that ends it. */
export const jagaSalinanInspeksi = (): (() => void) => jagaSalinan(RESOURCE_LAPORAN_GARDU, salinKeCacheOffline);
