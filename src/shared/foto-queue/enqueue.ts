import type { Statements } from '@/platform/database/types';
import { getDb } from '@/shared/db/sqlite';
import { hasAnyMutation } from '@/shared/mutation-queue/queue/baca';
import { DAY_MS } from '@/shared/util/durasi';

import { fotoUntukUnggah } from './hash';
import type { FotoGroup, LaporanType } from './jenis';
import { discardPreparedFotos, insertFoto, prepareFoto, type PreparedFoto } from './queue/sisip';
import type { FotoEnqueueInput } from './validasi';
import { kickWorker } from './worker/worker';

const JEDA_CREATE_MS = 3000;

/**
 * Some forms queue the photos of a new record before its create. Sent at once, they would reach a server that doesn't know
 * the record, so they wait for a moment. That a record is new shows in its id, which holds the time it was made.
 */
async function tungguCreate(
  tx: Statements,
  { resource_client_id: id, created_at }: PreparedFoto['row'],
): Promise<number | null> {
  const [, waktu = '0'] = /^([\da-f]{8}-[\da-f]{4})-7/.exec(id) ?? [];
  const umur = created_at - parseInt(waktu.replace('-', ''), 16);
  if (umur > DAY_MS) return null;
  return (await hasAnyMutation(tx, id)) ? null : created_at + JEDA_CREATE_MS;
}

/** Copies a photo into the queue, and returns the id of its row. */
export async function enqueueFoto(input: FotoEnqueueInput): Promise<string> {
  const siap = await prepareFoto(input);
  try {
    return await getDb().transaction(async (tx) => {
      const next_retry_at = await tungguCreate(tx, siap.row);
      return insertFoto(tx, { ...siap, row: { ...siap.row, next_retry_at } });
    });
  } catch (failure) {
    await discardPreparedFotos([siap]);
    throw failure;
  }
}

type FotoDenganHash = Omit<FotoEnqueueInput, 'sourceUri' | 'endpoint' | 'fotoHash' | 'fileSize' | 'subPath'> & {
  /** The file that `computeFotoHash` returned with the hash. */
  uri: string;
  fotoHash: string;
};

/**
 * Queues a photo that goes to the server with its hash. Queued again for the same place, it keeps its row.
 * @public The app itself doesn't call it.
 */
export async function enqueueFotoUploadV2({ uri, ...foto }: FotoDenganHash): Promise<{ queueId: string }> {
  const queueId = await enqueueFoto({ ...foto, sourceUri: uri, endpoint: 'v2' });
  kickWorker();
  return { queueId };
}

/**
 * Queues a photo that couldn't be hashed. It is sent to its report's own address.
 * @public The app itself doesn't call it.
 */
export async function enqueueFotoUpload(
  laporanId: string,
  laporanType: LaporanType,
  group: FotoGroup,
  { uri, ...posisi }: { uri: string; latitude?: number | null; longitude?: number | null },
  index = 0,
  subPath?: string | null,
  parentChildId?: string | null,
): Promise<{ queueId: string }> {
  const sourceUri = await fotoUntukUnggah(uri);
  const queueId = await enqueueFoto({
    laporanId,
    laporanType,
    group,
    index,
    sourceUri,
    subPath,
    parentChildId,
    latitude: posisi.latitude,
    longitude: posisi.longitude,
  });
  kickWorker();
  return { queueId };
}
