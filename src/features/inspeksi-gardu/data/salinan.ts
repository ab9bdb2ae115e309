import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { failureText, log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { bacaSalinan, cacheDetail } from '@/shared/offline/offline-cache';
import { parseJson } from '@/shared/util/json';

import { BACAAN_INSPEKSI_GARDU } from '../api';
import { RESOURCE_LAPORAN_GARDU, TIPE_MUTASI_LAPORAN_GARDU } from '../rekaman';

/** Keeps an inspection that the server has just accepted, unless there is a copy of it. */
async function salinKeCacheOffline(resourceId: string): Promise<void> {
  const diterima = await getMutations({ resourceType: RESOURCE_LAPORAN_GARDU, resourceId, status: 'sync_scheduled' });
  const simpan = diterima.find(({ type }) => type === TIPE_MUTASI_LAPORAN_GARDU.simpan);
  const snapshot = parseJson(simpan?.optimistic_snapshot ?? '');
  if (snapshot && !(await bacaSalinan(RESOURCE_LAPORAN_GARDU, resourceId))) {
    await cacheDetail(RESOURCE_LAPORAN_GARDU, resourceId, snapshot);
  }
  // What was corrected or cancelled is known only to the server.
  if (diterima.some(({ type }) => type !== TIPE_MUTASI_LAPORAN_GARDU.simpan)) {
    await bacaTerbaru(BACAAN_INSPEKSI_GARDU, resourceId);
  }
}

/**
 * Keeps the offline copies of inspections up to date, whatever screen is open: most changes are accepted while none of
 * theirs is. Returns the function that ends it.
 */
export const jagaSalinanInspeksi = (): (() => void) =>
  onRecordChanged(({ resourceType, resourceId, where }) => {
    if (resourceType !== RESOURCE_LAPORAN_GARDU || where !== 'server') return;
    salinKeCacheOffline(resourceId).catch((failure: unknown) => {
      log.warn('[inspeksi-gardu] salin cache offline gagal', { id: resourceId, err: failureText(failure) });
    });
  });
