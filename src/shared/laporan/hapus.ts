import { apiClient, normalizeError } from '@/shared/api/client';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { purgeQueueForLaporan } from '@/shared/foto-queue/queue/buang';
import { log } from '@/shared/monitoring/log';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { purgeMutationsForResource } from '@/shared/mutation-queue/queue/enqueue';
import { purgeUnlessMoved } from '@/shared/mutation-queue/queue/rekaman';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';
import { removeCached } from '@/shared/offline/offline-cache';
import { unpinOffline } from '@/shared/offline/service';
import { discardUnsent } from '@/shared/sync/pending-count';

import { isCreate } from './lapisan';
import { FOTO_QUEUE_RESOURCE, pathLaporan, type Sasaran } from './modul';
import { BUTUH_KONEKSI, harusOnline, OnlineRequiredError } from './online';

const JEDA_BACA_MS = 120;
/** A little longer than the worker waits for an answer. */
const TUNGGU_KIRIMAN_MS = 50_000;

/** The report's create, unless the server has accepted it. While it is on the wire, nobody can tell: so this waits. */
async function createYangBelumDiterima({ modul, laporanId }: Sasaran): Promise<MutationQueueRow | null> {
  const batas = performance.now() + TUNGGU_KIRIMAN_MS;
  for (;;) {
    const create = (await getMutationsOfRecord(modul, laporanId)).find(isCreate);
    if (!create || create.status === 'sync_scheduled') return null;
    if (create.status !== 'in_flight') return create;
    if (performance.now() > batas) throw new OnlineRequiredError(BUTUH_KONEKSI);
    await new Promise((lanjut) => setTimeout(lanjut, JEDA_BACA_MS));
  }
}

/** Whether it is certain that the server doesn't have the report. A create on the wire, or without an answer, may have arrived. */
export async function hanyaDiHp({ modul, laporanId }: Sasaran): Promise<boolean> {
  const create = (await getMutationsOfRecord(modul, laporanId)).find(isCreate);
  if (!create || create.status === 'sync_scheduled' || create.status === 'in_flight') return false;
  return create.error_category !== 'transient';
}

/** The report is gone by now, so what can't be removed here is left to the housekeeping. */
async function buangSisa({ modul, laporanId }: Sasaran): Promise<void> {
  const abaikan = () => {};
  await purgeQueueForLaporan(FOTO_QUEUE_RESOURCE[modul] as LaporanType, laporanId).catch(abaikan);
  // First the pin, since only its row knows its photo files.
  await unpinOffline(modul, laporanId).catch(abaikan);
  await removeCached(modul, laporanId).catch(abaikan);
}

async function hapusDiServer(sasaran: Sasaran): Promise<{ scope: 'server' }> {
  const { modul, laporanId } = sasaran;
  await harusOnline(apiClient.delete(pathLaporan(modul, laporanId)));
  await discardUnsent(async () => {
    await purgeMutationsForResource(modul, laporanId).catch(() => {});
    await buangSisa(sasaran);
  });
  log.info('laporan dihapus di server', { modul, laporanId });
  emitRecordChanged({ resourceType: modul, resourceId: laporanId, where: 'server' });
  return { scope: 'server' };
}

/**
 * Deletes a report with its queued changes, photos and offline copies. One that the server never had is only removed from
 * the phone, which needs no network. Any other needs the server, and stays whole when that can't be reached.
 */
export async function deleteLaporan(sasaran: Sasaran): Promise<{ scope: 'local' | 'server' }> {
  const { modul, laporanId } = sasaran;
  const create = await createYangBelumDiterima(sasaran);
  if (!create) return hapusDiServer(sasaran);
  // It was sent and no answer came. Only the server can tell whether it has the report.
  if (create.error_category === 'transient') {
    try {
      return await hapusDiServer(sasaran);
    } catch (failure) {
      if (normalizeError(failure).status !== 404) throw failure;
    }
  }
  const terbuang = await discardUnsent(async () => {
    if (!(await purgeUnlessMoved(create))) return false;
    await buangSisa(sasaran);
    return true;
  });
  if (!terbuang) return deleteLaporan(sasaran);
  log.info('draft lokal dibatalkan', { modul, laporanId });
  emitRecordChanged({ resourceType: modul, resourceId: laporanId, where: 'outbox' });
  return { scope: 'local' };
}
