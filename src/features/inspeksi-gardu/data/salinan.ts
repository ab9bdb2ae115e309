import { getPendingFotoForLaporan } from '@/shared/foto-queue/queue/hitung';
import { yangTakTercantum } from '@/shared/laporan/antrean-rekaman';
import { bacaDariServer } from '@/shared/laporan/baca-server';
import { jagaSalinan } from '@/shared/laporan/jaga-salinan';
import { salinNomor } from '@/shared/laporan/nomor-salinan';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';
import { bacaSalinan, ubahSalinan } from '@/shared/offline/offline-cache';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';

import { RESOURCE_LAPORAN_GARDU, TIPE_MUTASI_LAPORAN_GARDU } from '../rekaman';

/** Whether the copy was read before a photo arrived. Without a signal, a correction would ask for that photo again. */
async function kurangFoto(resourceId: string): Promise<boolean> {
  const foto = await getPendingFotoForLaporan(RESOURCE_LAPORAN_GARDU, resourceId, { includeRetained: true });
  const salinan = await bacaSalinan(RESOURCE_LAPORAN_GARDU, resourceId);
  return yangTakTercantum(foto, salinan?.data).some(({ sampai }) => sampai);
}

/** Notes an accepted cancellation in the copies: without a signal the inspection would count again once the outbox forgets it. */
async function catatBatal({ resource_id, payload, updated_at }: MutationQueueRow): Promise<void> {
  const batal = { id: resource_id, status: 'DIBATALKAN', alasanBatal: objekAtauKosong(parseJson(payload)).alasan };
  await ubahSalinan(updated_at, [[RESOURCE_LAPORAN_GARDU, resource_id, () => batal]]);
}

/** Notes what the server has just accepted of an inspection. */
async function salinKeCacheOffline(resourceId: string): Promise<void> {
  const diterima = await getMutations({ resourceType: RESOURCE_LAPORAN_GARDU, resourceId, status: 'sync_scheduled' });
  const batal = diterima.find(({ type }) => type === TIPE_MUTASI_LAPORAN_GARDU.batal);
  if (batal) await catatBatal(batal);
  // What was corrected or cancelled is known only to the server. Where it doesn't answer, it is asked again later.
  if (diterima.some(({ type }) => type !== TIPE_MUTASI_LAPORAN_GARDU.simpan) || (await kurangFoto(resourceId))) {
    await bacaDariServer(RESOURCE_LAPORAN_GARDU, resourceId);
  }
  await salinNomor(RESOURCE_LAPORAN_GARDU, resourceId);
}

/** Keeps the offline copies of inspections up to date. Returns the function that ends it. */
export const jagaSalinanInspeksi = (): (() => void) => jagaSalinan(RESOURCE_LAPORAN_GARDU, salinKeCacheOffline);
