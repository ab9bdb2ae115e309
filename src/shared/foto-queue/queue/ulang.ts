import type { Statements } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { IN_JSON_LIST } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';

import { IS_TAKEN_OUT, REPLACED, REPORT_DELETED, sentByUser, START_AFRESH } from './baris';

/** Puts back the photos that were being uploaded when the app was killed. */
export async function rescueStuckInProgress(): Promise<number> {
  const { changes: count } = await getDb().run(
    "UPDATE foto_upload_queue SET status = 'pending' WHERE status = 'in_progress'",
  );
  if (count > 0) log.info('foto queue: rescued stuck in_progress rows', { count });
  return count;
}

/** Lets everything go now that waits for its next try. While an upload runs, its rows must be left out. */
export async function resumeAllForNetworkRecovery({ sertakanInProgress = true } = {}): Promise<number> {
  const { changes } = await getDb().run(
    `UPDATE foto_upload_queue SET status = 'pending', attempts = 0, next_retry_at = NULL
     WHERE (status = 'pending' AND next_retry_at IS NOT NULL) OR (status = 'in_progress' AND ?)`,
    [Number(sertakanInProgress)],
  );
  return changes;
}

/**
 * Moves the new photos of these reports up where one before them is gone, as after an edit that has taken it out. Only this phone knows of
 * such a gap, and forgets it after some days. The next photo would then get the number of the last one, and replace it at the server. No
 * photo passes another one, nor those that its user had seen in the list, so no two get the same number.
 */
async function closeGaps(laporanIds: readonly string[]): Promise<void> {
  await getDb().run(
    `UPDATE foto_upload_queue AS foto SET photo_index = MIN(photo_index, MAX(json_array_length(known_urls), (
       SELECT COALESCE(MAX(photo_index) + 1, 0) FROM foto_upload_queue AS lain
       WHERE lain.resource_client_id = foto.resource_client_id AND lain.foto_group = foto.foto_group
         AND lain.parent_child_temp_id IS NULL AND lain.photo_index < foto.photo_index)))
     WHERE status = 'pending' AND sent_at IS NULL AND replaces = '[]' AND parent_child_temp_id IS NULL
       AND resource_client_id ${IN_JSON_LIST}`,
    [JSON.stringify(laporanIds)],
  );
}

/** Numbers these reports' photos without gaps and ends their waits, after the server has accepted or refused a change of each. */
export async function releaseFotosOf(laporanIds: readonly string[]): Promise<void> {
  await closeGaps(laporanIds);
  await getDb().run(
    `UPDATE foto_upload_queue SET next_retry_at = NULL
     WHERE status = 'pending' AND resource_client_id ${IN_JSON_LIST}`,
    [JSON.stringify(laporanIds)],
  );
}

/**
 * Makes a photo that somebody has taken out the newest of its record, so that it gives way to none of those that were queued
 * before this retry. One that was sent before has replaced its photo by then: where its list has that picture, it was picked again since.
 */
async function bringBack(tx: Statements, id: string): Promise<void> {
  const { changes } = await tx.run(
    `UPDATE foto_upload_queue
     SET rowid = (SELECT MAX(rowid) + 1 FROM foto_upload_queue), replaces = IIF(sent_at IS NULL OR replaces IS NULL, replaces, '[]')
     WHERE id = ? AND status = 'failed' AND ${IS_TAKEN_OUT}`,
    [id],
  );
  if (changes === 0) return;
  await tx.run(
    `UPDATE foto_upload_queue AS foto
     SET replaces = (SELECT json_group_array(value) FROM json_each(foto.replaces) WHERE value <> lama.foto_hash)
     FROM foto_upload_queue AS lama
     WHERE lama.id = ? AND foto.resource_client_id = lama.resource_client_id AND ${REPLACED}`,
    [id],
  );
}

/** Lets a photo go again at once, unless it has arrived or is being sent since the screen showed it. */
export async function retryFailed(id: string): Promise<void> {
  await getDb().transaction(async (tx) => {
    await bringBack(tx, id);
    await tx.run(`UPDATE foto_upload_queue SET ${START_AFRESH} WHERE id = ? AND status IN ('pending', 'failed')`, [id]);
  });
  log.info('foto upload retry queued', { id });
}

/**
 * Lets every failed or waiting photo of the user go again at once, for one report or for all. Those of a deleted report stay, as do
 * those that somebody has taken out. So do those of another user of this phone: they go only in his session, and he has to read why
 * they have failed. A running upload goes on: an edit has to know of it.
 */
export async function retryAllFailed(laporanId?: string): Promise<number> {
  const { changes: changed } = await getDb().run(
    `UPDATE foto_upload_queue AS foto SET ${START_AFRESH}
     WHERE ${sentByUser('foto')} AND (status = 'failed' OR (status = 'pending' AND next_retry_at IS NOT NULL))
       AND resource_client_id = COALESCE(?, resource_client_id) AND last_error IS NOT ? AND NOT ${IS_TAKEN_OUT}`,
    [useAuth.getState().user?.id ?? null, laporanId ?? null, REPORT_DELETED],
  );
  log.info('foto upload retry-all queued', { laporanId, changed });
  return changed;
}
