import { apiClient, hasilTakPasti, isGone } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
import { getDb } from '@/shared/db/sqlite';
import { takeFotosOfLaporan } from '@/shared/foto-queue/queue/buang';
import { removeCopies } from '@/shared/foto-queue/queue/salinan';
import { failureText, log } from '@/shared/monitoring/log';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { purgeMutationsForResource, requireUserId } from '@/shared/mutation-queue/queue/enqueue';
import { hasMoved } from '@/shared/mutation-queue/queue/rekaman';
import { ACCEPTED, isStatusMove, mayBeApplied, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { BATCH_TIMEOUT_MS } from '@/shared/mutation-queue/worker/kirim';
import { takeCopies } from '@/shared/offline/offline-cache';
import { deletePhotos } from '@/shared/offline/pinned-photos';
import { endpointForKind, resourceOfKind } from '@/shared/offline/server-record';
import type { Sasaran } from '@/shared/schemas/modul';
import { discardUnsent } from '@/shared/sync/discard-unsent';
import { buangTandaTerima } from '@/shared/sync/tanda-terima';
import { SECOND_MS } from '@/shared/util/durasi';
import { tunggu } from '@/shared/util/tunggu';

import { dahulukanAntrean } from './aksi';
import { catatPenghapusan, lupakanCatatan, penghapusanTertunda } from './hapus-tertunda';
import { isCreate, masihMenunggu } from './lapisan';
import { BUTUH_KONEKSI, harusOnline, OnlineRequiredError } from './online';
import { pastikanBelumDiubah } from './putusan';

const JEDA_BACA_MS = 120;
/** A little longer than the worker waits for an answer. */
const TUNGGU_KIRIMAN_MS = BATCH_TIMEOUT_MS + 5 * SECOND_MS;

/** The signed-in user's create of a report. What somebody else has left on this phone is nobody's business but his. */
export const createSendiri = async ({ modul, laporanId }: Sasaran): Promise<MutationQueueRow | undefined> =>
  (await getMutations({ resourceType: modul, resourceId: laporanId })).find(isCreate);

/** The report's create, unless the server has accepted it. While the create is being sent, this waits for the answer. */
async function createYangBelumDiterima(sasaran: Sasaran): Promise<MutationQueueRow | null> {
  const batas = performance.now() + TUNGGU_KIRIMAN_MS;
  for (;;) {
    const create = await createSendiri(sasaran);
    if (!create || create.status === ACCEPTED) return null;
    if (create.status !== 'in_flight') return create;
    if (performance.now() > batas) throw new OnlineRequiredError(BUTUH_KONEKSI);
    await tunggu(JEDA_BACA_MS);
  }
}

/** Whether it is certain that the server doesn't have the report. A create on the wire, or without an answer, may have arrived. */
export async function hanyaDiHp(sasaran: Sasaran): Promise<boolean> {
  const create = await createSendiri(sasaran);
  return create !== undefined && !mayBeApplied(create);
}

/**
 * Removes the user's changes, photos and copies of a report from the phone: all of them, or none when it fails. A report that the
 * server certainly lacks is given with the create that was seen, and loses its receipt too. When the worker has taken that create
 * since, everything stays and the answer is false.
 */
export async function buangDariHp(sasaran: Sasaran, create?: MutationQueueRow): Promise<boolean> {
  const { modul, laporanId } = sasaran;
  const userId = requireUserId();
  const berkas = await getDb().transaction(async (tx) => {
    if (create && (await hasMoved(tx, create))) return null;
    // Before the changes, since deleting an edit deletes the rows of its photos.
    const foto = await takeFotosOfLaporan(tx, { resource: resourceOfKind(modul), laporanId, userId });
    await purgeMutationsForResource(modul, laporanId, { db: tx, userId });
    const salinan = await takeCopies(tx, modul, laporanId);
    await lupakanCatatan(sasaran, tx);
    if (create) await buangTandaTerima(tx, laporanId);
    return { foto, salinan };
  });
  if (!berkas) return false;
  // The rows are gone, and files that stay behind cost only space.
  await removeCopies(berkas.foto);
  await deletePhotos(berkas.salinan).catch(() => {});
  return true;
}

/**
 * Deletes the report on the server. Returns false when the server doesn't have it: a delete has lost its answer, or the create
 * never arrived. A 404 without a JSON body comes from a gateway, and says nothing about the report.
 */
async function hapusDiServer(sasaran: Sasaran): Promise<boolean> {
  await catatPenghapusan(sasaran);
  try {
    const alamat = endpointForKind(sasaran.modul, sasaran.laporanId);
    let tiada = false;
    const isDone = async () => (tiada = await isGone(alamat));
    await harusOnline(apiClient.delete(alamat, undefined, { isDone }));
    return !tiada;
  } catch (failure) {
    if (isServersVerdict(failure, 404)) return false;
    // Without a clear answer the server may have deleted it, so the note stays.
    const takPasti = failure instanceof OnlineRequiredError || hasilTakPasti(failure);
    if (!takPasti) await lupakanCatatan(sasaran).catch(() => {});
    throw failure;
  }
}

function kecualiTiada(failure: unknown): void {
  if (!isServersVerdict(failure, 404)) throw failure;
}

/** Removes what the phone has of a report that is gone from the server. What fails is tried again later. */
async function lupakan(sasaran: Sasaran): Promise<{ scope: 'server' }> {
  const { modul, laporanId } = sasaran;
  await discardUnsent(() => buangDariHp(sasaran)).catch((failure: unknown) =>
    log.warn('laporan terhapus di server, tetapi sisanya di HP belum', { modul, laporanId, err: failureText(failure) }),
  );
  log.info('laporan dihapus di server', { modul, laporanId });
  emitRecordChanged({ resourceType: modul, resourceId: laporanId, where: 'server', status: null });
  return { scope: 'server' };
}

/** Whether the server says that it doesn't have the report. Null when it gives no such answer. */
async function sudahTidakAda({ modul, laporanId }: Sasaran): Promise<boolean | null> {
  try {
    await apiClient.get(endpointForKind(modul, laporanId), { expectsObject: true });
    return false;
  } catch (failure) {
    return isServersVerdict(failure, 404) ? true : null;
  }
}

/**
 * Finishes deletes that were cut short after the server had been asked, by a kill or a full phone. A report that the server
 * still has stays, since its user was told that the delete has failed. Never fails.
 */
export async function tuntaskanPenghapusan(): Promise<void> {
  try {
    for (const sasaran of await penghapusanTertunda()) {
      const hilang = await sudahTidakAda(sasaran);
      if (hilang === null) continue;
      const create = hilang && (await createSendiri(sasaran));
      // Its answer will tell whether the report was deleted or never arrived.
      if (create && masihMenunggu(create)) continue;
      // A create that was refused is the only copy of its report.
      if (hilang && (!create || create.status === ACCEPTED)) await lupakan(sasaran);
      else await lupakanCatatan(sasaran);
    }
  } catch (failure) {
    log.warn('penghapusan laporan belum tuntas', { err: failureText(failure) });
  }
}

interface Penghapusan extends Sasaran {
  /** The `updatedAt` of the report that the user saw. */
  versi?: unknown;
}

/**
 * Deletes a report with its queued changes, photos and offline copies. One that the server never had is only removed from
 * the phone, which needs no network. Any other needs the server, and stays whole when that can't be reached.
 */
export async function deleteLaporan({ versi, ...sasaran }: Penghapusan): Promise<{ scope: 'local' | 'server' }> {
  const { modul, laporanId } = sasaran;
  const create = await createYangBelumDiterima(sasaran);
  if (!create) {
    // The server judges a delete by the status that it knows, and refuses it for a report that it still holds for submitted.
    await dahulukanAntrean(sasaran, ({ type }) => isStatusMove(type));
    // Where it is gone already, the deletion itself finds that out.
    if (versi) await pastikanBelumDiubah({ ...sasaran, versi }).catch(kecualiTiada);
    await hapusDiServer(sasaran);
    return lupakan(sasaran);
  }
  // The create was sent and no answer came. Only the server can tell whether it has the report.
  if (create.error_category === 'transient' && (await hapusDiServer(sasaran))) return lupakan(sasaran);

  const terbuang = await discardUnsent(() => buangDariHp(sasaran, create));
  // The worker has taken the create in the meantime, so the question is open again.
  if (!terbuang) return deleteLaporan(sasaran);
  log.info('draft lokal dibatalkan', { modul, laporanId });
  emitRecordChanged({ resourceType: modul, resourceId: laporanId, where: 'outbox' });
  return { scope: 'local' };
}
