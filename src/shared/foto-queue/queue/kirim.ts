import type { SqlValue, Statements } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { GIVE_UP_TAKEN_OUT, isWorkOfOthers } from '@/shared/db/skema';
import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { tambahPerubahan } from '@/shared/mutation-queue/gabung-edit';
import { GIVEN_UP_IDS, RECORDS_ON_THEIR_WAY } from '@/shared/mutation-queue/queue/rekaman';
import { markLacking } from '@/shared/offline/copies';
import { kindOfResource } from '@/shared/offline/server-record';
import { OFFLINE_RETENTION_MS } from '@/shared/offline/write-cache';

import {
  freeOfEdits,
  FOTO_ON_ITS_WAY,
  JEDA_INDUK_MS,
  JEDA_TERPANJANG_MS,
  REPLACED,
  sentByUser,
  SETELAH_INDUK_MS,
  slot,
  type FotoUploadQueueRow,
} from './baris';
import { removeCopies } from './salinan';

const JENJANG_MS = [2000, 4000, 8000, 30_000, 60_000];
const JEDA_LUNAK_MS = 5000;
/** 1 January 3000. */
const TIDAK_PERNAH = 32_503_680_000_000;

/**
 * SQL condition for a photo whose wait is over. A retry time further ahead than the longest wait was set before the clock was set
 * back. The times of `longestWait` are bound to it.
 */
const IS_DUE = '(next_retry_at IS NULL OR next_retry_at NOT BETWEEN ? AND ?)';
const longestWait = (now: number) => [now + 1, now + JEDA_TERPANJANG_MS];

/**
 * Reads the photos that may go now, side by side. Of several for one slot it takes only the first, so that they arrive in
 * their order. A photo that was replaced also goes first when it has moved behind others' photos since.
 */
export function fetchPendingBatch(limit = 5): Promise<FotoUploadQueueRow[]> {
  const userId = useAuth.getState().user?.id ?? null;
  return getDb().all<FotoUploadQueueRow>(
    `SELECT * FROM foto_upload_queue AS foto
     WHERE status = 'pending' AND ${sentByUser('foto')} AND ${freeOfEdits('foto')}
       AND ${IS_DUE}
       AND NOT EXISTS (
         SELECT 1 FROM foto_upload_queue AS lama
         WHERE lama.resource_client_id = foto.resource_client_id AND lama.rowid < foto.rowid AND ${freeOfEdits('lama')}
           AND lama.status IN ${sqlList(FOTO_ON_ITS_WAY)} AND ${sentByUser('lama')}
           AND (${slot('lama')} IS ${slot('foto')} OR ${REPLACED})
       )
     ORDER BY attempts, created_at, rowid LIMIT ?`,
    [userId, ...longestWait(Date.now()), userId, limit],
  );
}

/**
 * Lets all photos wait at once whose reports have changes on their way. After weeks without a signal they are thousands, and on a
 * thin line each of them would ask for its report again every two seconds.
 */
export async function tahanDiBelakangPerubahan(): Promise<void> {
  const now = Date.now();
  await getDb().run(
    `UPDATE foto_upload_queue SET next_retry_at = MAX(?, MIN(?, perubahan.due + ${SETELAH_INDUK_MS}))
     FROM ${RECORDS_ON_THEIR_WAY} AS perubahan
     WHERE perubahan.resource_id = resource_client_id AND status = 'pending' AND ${freeOfEdits('foto_upload_queue')}
       AND ${IS_DUE}`,
    [now + JEDA_INDUK_MS, now + JEDA_TERPANJANG_MS, useAuth.getState().user?.id ?? null, ...longestWait(now)],
  );
}

/** The oldest first. */
export function getFotoRows(ids: readonly string[]): Promise<FotoUploadQueueRow[]> {
  return getDb().all<FotoUploadQueueRow>(`SELECT * FROM foto_upload_queue WHERE id ${IN_JSON_LIST} ORDER BY rowid`, [
    JSON.stringify(ids),
  ]);
}

async function ubah(id: string, kolom: Partial<FotoUploadQueueRow>, syarat = '1'): Promise<void> {
  const nilai: SqlValue[] = Object.values(kolom);
  const set = Object.keys(kolom).map((nama) => `${nama} = ?`);
  await getDb().run(`UPDATE foto_upload_queue SET ${set.join()} WHERE id = ? AND ${syarat}`, [...nilai, id]);
}

/** Puts a photo back among the waiting ones, unless it was given up while it was being sent. */
const tunggukan = (id: string, jedaMs: number, kolom: Partial<FotoUploadQueueRow> = {}) =>
  ubah(id, { ...kolom, status: 'pending', next_retry_at: Date.now() + jedaMs }, "status <> 'failed'");

/**
 * Takes a photo for its upload. Returns it as it is now, since it may have moved up in its list. Null when it was taken, removed or given
 * up meanwhile, or an edit has a say over it.
 */
export function markInProgress(id: string): Promise<FotoUploadQueueRow | null> {
  return getDb().first<FotoUploadQueueRow>(
    `UPDATE foto_upload_queue SET status = 'in_progress'
     WHERE id = ? AND status = 'pending' AND ${freeOfEdits('foto_upload_queue')} RETURNING *`,
    [id],
  );
}

/** Notes that a photo is being sent, or that the server has refused it. */
export const noteSent = (id: string, sent_at: number | null) => ubah(id, { sent_at });

export const updateFotoHash = (id: string, hash: string) => ubah(id, { foto_hash: hash });

/**
 * SQL condition for photos that are added to their record and replace none. Their indexes start at 0 with each save, so two
 * of them in one slot are both wanted.
 */
const ONLY_ADDS = `(foto.foto_group IN ('eviden_gardu', 'eviden_pekerjaan')
  OR (foto.resource = 'inspeksi_rutin_hasil' AND foto.foto_group IN ('eviden', 'termal', 'pd'))
  OR (foto.resource = 'inspeksi_gardu' AND (foto.foto_group GLOB 'termal:*' OR foto.foto_group GLOB 'pd:*')))`;

/** SQL condition for the earlier photos that give way to `foto` once it has arrived: sent later, they would replace it. */
const GIVES_WAY = `(NOT ${ONLY_ADDS} AND lama.rowid < foto.rowid AND (
  (foto.known_urls IS NULL OR foto.foto_group = 'collage') AND ${slot('lama')} IS ${slot('foto')}
  OR ${REPLACED}))`;

/** SQL condition for those of which their author hears first, and decides. */
const IS_TOLD = `(${isWorkOfOthers('lama', 'foto.owner_user_id')} AND (lama.foto_hash = foto.foto_hash) IS NOT TRUE)`;

/**
 * Gives up the signed-in user's waiting photos that another user of this phone has taken out or replaced. What he has saved may wait
 * for him for weeks, or for good, and the author decides now. A photo that his edit brings again only changes hands.
 */
export async function serahkanKePenulis(): Promise<void> {
  const userId = useAuth.getState().user?.id ?? null;
  await getDb().run(
    `UPDATE foto_upload_queue AS foto SET ${GIVE_UP_TAKEN_OUT}, removed_by_mutation = NULL
     FROM mutation_queue AS edit
     WHERE foto.status = 'pending' AND foto.owner_user_id = ? AND edit.id = foto.removed_by_mutation
       AND ${isWorkOfOthers('foto', 'edit.user_id')}
       AND NOT EXISTS (
         SELECT 1 FROM foto_upload_queue AS lagi
         WHERE lagi.resource_client_id = foto.resource_client_id AND lagi.added_by_mutation = edit.id
           AND lagi.foto_hash = foto.foto_hash)`,
    [userId],
  );
  // There are few photos of others, if any, so the search begins with them.
  await getDb().run(
    `UPDATE foto_upload_queue SET ${GIVE_UP_TAKEN_OUT} WHERE id IN (
       SELECT lama.id FROM foto_upload_queue AS foto CROSS JOIN foto_upload_queue AS lama USING (resource_client_id)
       WHERE foto.status IN ${sqlList(FOTO_ON_ITS_WAY)} AND foto.owner_user_id <> ?
         AND (foto.added_by_mutation IS NULL OR foto.added_by_mutation NOT IN ${GIVEN_UP_IDS})
         AND +lama.status = 'pending' AND lama.owner_user_id = ? AND ${IS_TOLD} AND ${GIVES_WAY})`,
    [userId, userId],
  );
}

/** Where an edit names the delivered photos of a group that it takes out. The other groups have no such field. */
const MEDAN_HAPUS: Partial<Record<string, string>> = {
  eviden_gardu: 'fotoEvidenGarduHapus',
  eviden_pekerjaan: 'fotoEvidenPekerjaanHapus',
};
/** Nothing else makes these groups lose a photo, so one that is missing was taken out on purpose. */
export const GRUP_BERMEDAN_HAPUS = Object.keys(MEDAN_HAPUS);

/**
 * SQL condition for a delivered photo whose list nobody has read since, and that this phone has neither replaced nor taken out.
 * Somebody's upload may have taken its place at the same moment. A newer photo with `known_urls` may have replaced that one, and
 * says itself what it replaces. It is never NULL.
 */
export const unseenInPlace = (tabel: string) => `((${tabel}.seen_in_place IS NULL AND ${tabel}.known_urls IS NOT NULL
  AND ${tabel}.foto_hash IS NOT NULL AND ${tabel}.foto_group NOT IN ${sqlList(GRUP_BERMEDAN_HAPUS)} AND ${freeOfEdits(tabel)}
  AND NOT EXISTS (
    SELECT 1 FROM foto_upload_queue AS baru
    WHERE baru.resource_client_id = ${tabel}.resource_client_id AND baru.rowid > ${tabel}.rowid
      AND baru.known_urls IS NULL AND ${slot('baru')} IS ${slot(tabel)}
  )) IS TRUE)`;

/** An edit that was saved during the upload knew no address to delete. It waits for the upload's end, and is told now. */
async function beriTahuEdit(tx: Statements, id: string, serverUrl: string): Promise<void> {
  const row = await tx.first<{ edit: string | null; group: string }>(
    'SELECT removed_by_mutation AS edit, foto_group AS "group" FROM foto_upload_queue WHERE id = ?',
    [id],
  );
  const medan = row && MEDAN_HAPUS[row.group];
  if (row?.edit && medan && serverUrl) await tambahPerubahan(tx, row.edit, { [medan]: [serverUrl] });
}

/** A photo that an edit takes out, and where that edit names it. */
export interface FotoDihapus {
  medan: string;
  hash: string;
}

/** The photos that an edit takes out before the phone has heard of their delivery. The server may have them all the same. */
export async function mungkinHarusDihapus(mutationId: string): Promise<FotoDihapus[]> {
  const rows = await getDb().all<{ group: string; hash: string }>(
    `SELECT foto_group AS "group", foto_hash AS hash FROM foto_upload_queue
     WHERE removed_by_mutation = ? AND status <> 'success' AND foto_hash IS NOT NULL`,
    [mutationId],
  );
  return rows.flatMap(({ group, hash }) => {
    const medan = MEDAN_HAPUS[group];
    return medan ? { medan, hash } : [];
  });
}

/**
 * Notes a delivery, also in the record's offline copies, and removes the earlier undelivered photos of its slot: sent later, they
 * would replace this one. Those of a list to which several people add find places of their own, so only those go that this one
 * replaces. Those of another user of this phone stay, given up, until he has seen that.
 */
export async function markSuccess(id: string, serverUrl: string): Promise<void> {
  const replaced = await getDb().transaction(async (tx) => {
    const foto = await tx.first<Pick<FotoUploadQueueRow, 'resource' | 'resource_client_id'>>(
      `UPDATE foto_upload_queue SET status = 'success', server_url = ?, last_error = NULL, retain_until = ?
       WHERE id = ? RETURNING resource, resource_client_id`,
      [serverUrl, Date.now() + OFFLINE_RETENTION_MS, id],
    );
    if (foto) await markLacking(tx, kindOfResource(foto.resource), foto.resource_client_id);
    await beriTahuEdit(tx, id, serverUrl);
    const lama = await tx.all<{ id: string; stays: 0 | 1 }>(
      `SELECT lama.id, ${IS_TOLD} AS stays
       FROM foto_upload_queue AS foto JOIN foto_upload_queue AS lama USING (resource_client_id)
       WHERE foto.id = ? AND +lama.status <> 'success' AND ${GIVES_WAY}`,
      [id],
    );
    const ids = (stays: 0 | 1) => [JSON.stringify(lama.flatMap((satu) => (satu.stays === stays ? satu.id : [])))];
    await tx.run(`UPDATE foto_upload_queue SET ${GIVE_UP_TAKEN_OUT} WHERE id ${IN_JSON_LIST}`, ids(1));
    return tx.all<{ local_path: string }>(
      `DELETE FROM foto_upload_queue WHERE id ${IN_JSON_LIST} RETURNING local_path`,
      ids(0),
    );
  });
  await removeCopies(replaced.map(({ local_path }) => local_path));
  log.info('foto upload success', { id });
}

/** Notes a passing failure and schedules the next try. However often it happens, the photo isn't given up. */
export async function markFailure(id: string, message: string): Promise<void> {
  const row = await getDb().first<{ attempts: number }>('SELECT attempts FROM foto_upload_queue WHERE id = ?', [id]);
  const attempts = (row?.attempts ?? 0) + 1;
  const backoffMs = JENJANG_MS[attempts - 1] ?? JEDA_TERPANJANG_MS;
  await tunggukan(id, backoffMs, { attempts, last_error: message });
  log.warn('foto upload retry scheduled', { id, attempts, backoffMs });
}

/** Lets a photo wait without counting a failure. */
export const scheduleSoftRetry = (id: string, delayMs = JEDA_LUNAK_MS) => tunggukan(id, delayMs);

export const jadwalkanTujuanBelumAda = (id: string, lastError: string, delayMs: number) =>
  tunggukan(id, delayMs, { last_error: lastError });

export async function markPermanentDrop(id: string, reason: string): Promise<void> {
  const gagal = { status: 'failed', last_error: reason, next_retry_at: TIDAK_PERNAH, failed_at: Date.now() } as const;
  // A photo that was delivered before isn't there any more.
  await ubah(id, { ...gagal, server_url: null, retain_until: null });
  log.warn('foto upload permanent drop (local file kept for manual retry)', { id, reason });
}
