import { apiClient } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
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
import { discardUnsent } from '@/shared/sync/discard-unsent';

import { isCreate } from './lapisan';
import { FOTO_QUEUE_RESOURCE, pathLaporan, type Sasaran } from './modul';
import { BUTUH_KONEKSI, harusOnline, OnlineRequiredError } from './online';

const JEDA_BACA_MS = 120;
/** A little longer than the worker waits for an answer. */
const TUNGGU_KIRIMAN_MS = 50_000;

/** The report's create, unless the server has accepted it. While the create is being sent, this waits for the answer. */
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

/**
 * Deletes the report on the server. Returns false when the server doesn't have it: an earlier delete lost its answer, or
 * the create never arrived. A 404 without a JSON body comes from a gateway, and says nothing about the report.
 */
async function hapusDiServer({ modul, laporanId }: Sasaran): Promise<boolean> {
  try {
    await harusOnline(apiClient.delete(pathLaporan(modul, laporanId)));
    return true;
  } catch (failure) {
    if (isServersVerdict(failure, 404)) return false;
    throw failure;
  }
}

/** Removes what the phone has of a report that is gone from the server. */
async function lupakan(sasaran: Sasaran): Promise<{ scope: 'server' }> {
  const { modul, laporanId } = sasaran;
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
  if (!create) {
    await hapusDiServer(sasaran);
    return lupakan(sasaran);
  }
  // The create was sent and no answer came. Only the server can tell whether it has the report.
  if (create.error_category === 'transient' && (await hapusDiServer(sasaran))) return lupakan(sasaran);

  const terbuang = await discardUnsent(async () => {
    if (!(await purgeUnlessMoved(create))) return false;
    await buangSisa(sasaran);
    return true;
  });
  // The worker has taken the create in the meantime, so the question is open again.
  if (!terbuang) return deleteLaporan(sasaran);
  log.info('draft lokal dibatalkan', { modul, laporanId });
  emitRecordChanged({ resourceType: modul, resourceId: laporanId, where: 'outbox' });
  return { scope: 'local' };
}
