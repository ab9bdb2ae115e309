import type { SqlValue } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { baruRusak } from '@/shared/db/kerusakan';
import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { REFUSED_RECORD_IDS, UNACCEPTED_RECORD_IDS } from '@/shared/mutation-queue/queue/rekaman';
import { DAY_MS } from '@/shared/util/durasi';

import { DI_TEMPAT_LAIN, FOTO_UNDELIVERED, sentByUser } from './baris';
import { deleteRows } from './buang';
import { unseenInPlace } from './kirim';
import { oldCopies, removeCopies } from './salinan';

const ANGGARAN_BYTES = 300 * 1024 * 1024;
const UMUR_GAGAL_MS = 7 * DAY_MS;
const TAHUN_MS = 365 * DAY_MS;

/** An entry for each open edit, with the id of its record. */
const diEdit = new Set<{ id: string }>();

/**
 * Keeps all photos of a record on the phone until the returned function is called. Without a signal, only the queue may tell the save
 * of an edit which of them have arrived since its form was filled.
 */
export function tundaPembersihan(id: string): () => void {
  const edit = { id };
  diEdit.add(edit);
  return () => void diEdit.delete(edit);
}

/** Deletes rows, but none of a record whose edit is open. */
const bersihkan = (syarat: string, nilai: readonly SqlValue[]) =>
  deleteRows(`${syarat} AND resource_client_id NOT ${IN_JSON_LIST}`, [
    ...nilai,
    JSON.stringify([...diEdit].map(({ id }) => id)),
  ]);

/**
 * Keeps the newest copies of delivered photos that fit. One whose size is unknown leaves only when its time is over. So does one whose
 * index only this phone knows, and it takes no room from the others.
 */
async function evictRetainedOverBudget(): Promise<number> {
  const dibuang = await bersihkan(
    `id IN (
       SELECT id FROM (
         SELECT id, SUM(size_bytes) OVER (ORDER BY retain_until DESC, rowid DESC) AS total FROM foto_upload_queue
         WHERE status = 'success' AND size_bytes > 0 AND seen_in_place IS NOT ${DI_TEMPAT_LAIN}
       ) WHERE total > ?
     )`,
    [ANGGARAN_BYTES],
  );
  if (dibuang > 0) {
    log.info('[foto-queue] salinan tertahan melewati anggaran', { dibuang, anggaranBytes: ANGGARAN_BYTES });
  }
  return dibuang;
}

/** A save that was broken off leaves copies that no row knows. After a damage to the database, they may be lost work. */
async function buangSalinanLepas(now: number): Promise<void> {
  try {
    if (await baruRusak(getDb(), now)) return;
    const lama = await oldCopies(now);
    if (lama.length === 0) return;
    const lepas = await getDb().all<{ uri: string }>(
      `SELECT value AS uri FROM json_each(?) WHERE value NOT IN (SELECT local_path FROM foto_upload_queue)`,
      [JSON.stringify(lama)],
    );
    await removeCopies(lepas.map(({ uri }) => uri));
  } catch (failure) {
    log.warn('foto queue: salinan lepas tidak bisa dibersihkan', { err: failureText(failure) });
  }
}

/**
 * Removes delivered photos whose copy need not or can't be kept any longer. Returns how many. One whose place is still to be looked
 * at stays until its user is back with a signal: it may have to go again. Delivered photos also stay while another one of their list
 * hasn't arrived: the phone numbers that one by them. For the same reason one that its list shows under another index stays for a year.
 * Until all changes of their record are accepted, they stay too: a change may name photos by their files, which only their rows explain.
 */
export async function purgeSuccessful(now = Date.now()): Promise<number> {
  const lewatWaktu = await bersihkan(
    `status = 'success' AND COALESCE(retain_until, 0) + IIF(seen_in_place = ${DI_TEMPAT_LAIN}, ${TAHUN_MS}, 0) <= ?
       AND NOT ${unseenInPlace('foto_upload_queue')} AND resource_client_id NOT IN ${UNACCEPTED_RECORD_IDS}
       AND NOT EXISTS (
         SELECT 1 FROM foto_upload_queue AS lain
         WHERE lain.resource_client_id = foto_upload_queue.resource_client_id
           AND lain.foto_group = foto_upload_queue.foto_group AND lain.status IN ${sqlList(FOTO_UNDELIVERED)}
           AND lain.parent_child_temp_id IS NULL AND foto_upload_queue.parent_child_temp_id IS NULL)`,
    [now],
  );
  const lewatAnggaran = await evictRetainedOverBudget();
  await buangSalinanLepas(now);
  return lewatWaktu + lewatAnggaran;
}

/**
 * Removes the signed-in user's photos that failed for good a week ago. Those of a refused new report stay with it. Returns how
 * many.
 */
export async function purgeStaleFailed(now = Date.now()): Promise<number> {
  // Not `now`, which may lie weeks back for this user, while the photo's owner was here yesterday.
  await getDb().run("UPDATE foto_upload_queue SET failed_at = ? WHERE status = 'failed' AND failed_at IS NULL", [
    Date.now(),
  ]);
  const count = await bersihkan(
    `status = 'failed' AND failed_at < ? AND resource_client_id NOT IN ${REFUSED_RECORD_IDS}
       AND ${sentByUser('foto_upload_queue')}`,
    [now - UMUR_GAGAL_MS, useAuth.getState().user?.id ?? null],
  );
  if (count > 0) log.info('foto queue: purged stale failed rows', { count });
  return count;
}
