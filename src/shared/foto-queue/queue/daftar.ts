import type { Statements } from '@/platform/database/types';
import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { DAY_MS } from '@/shared/util/durasi';

import type { FotoGroup, LaporanType } from '../jenis';
import {
  FOTO_UNDELIVERED,
  HELD_BY_REFUSAL,
  REPORT_DELETED,
  REPORT_UNKNOWN,
  sentByUser,
  type FotoUploadQueueRow,
} from './baris';

export type ActiveFotoRow = Pick<
  FotoUploadQueueRow,
  | 'id'
  | 'resource'
  | 'resource_client_id'
  | 'foto_group'
  | 'local_path'
  | 'size_bytes'
  | 'status'
  | 'attempts'
  | 'last_error'
  | 'created_at'
  | 'next_retry_at'
>;

/** The undelivered photos of every account: those being sent, the failed, the waiting, and of each the newest first. */
export function listActiveFotoRows(limit = 200): Promise<ActiveFotoRow[]> {
  return getDb().all<ActiveFotoRow>(
    `SELECT id, resource, resource_client_id, foto_group, local_path, size_bytes, status, attempts, last_error, created_at,
       next_retry_at
     FROM foto_upload_queue WHERE status IN ${sqlList(FOTO_UNDELIVERED)}
     ORDER BY CASE status WHEN 'in_progress' THEN 0 WHEN 'failed' THEN 1 ELSE 2 END, created_at DESC, rowid DESC LIMIT ?`,
    [limit],
  );
}

/** The undelivered photos that belong to another account than this one, each with its owner. */
export function listFotosOfOthers(userId: string): Promise<{ id: string; owner: string }[]> {
  return getDb().all(
    `SELECT id, owner_user_id AS owner FROM foto_upload_queue
     WHERE status IN ${sqlList(FOTO_UNDELIVERED)} AND owner_user_id <> ?`,
    [userId],
  );
}

/** The ids of the photos, of every account, that wait for a refused change. */
export async function listHeldFotoIds(): Promise<string[]> {
  const rows = await getDb().all<{ id: string }>(`SELECT id FROM foto_upload_queue WHERE ${HELD_BY_REFUSAL}`);
  return rows.map(({ id }) => id);
}

/** The bytes of all private copies, also of the delivered photos that are still kept. */
export async function sumFotoBytes(): Promise<number> {
  const row = await getDb().first<{ bytes: number }>('SELECT TOTAL(size_bytes) AS bytes FROM foto_upload_queue');
  return row?.bytes ?? 0;
}

/**
 * SQL condition for a photo of a report that this phone has made, and that the server hasn't known for a day. The time of a
 * day ago is bound to it.
 */
const GONE_FROM_SERVER = `(created_at < ? AND COALESCE(last_error, '') LIKE '${REPORT_UNKNOWN}%'
  AND CAST(SUBSTR(last_error, ${REPORT_UNKNOWN.length + 1}) AS INTEGER) >= 30
  AND resource_client_id IN (SELECT laporan_id FROM laporan_terkirim))`;

/**
 * Of these reports, those that are known to be deleted and whose undelivered photos are all this user's. The caller makes sure
 * that no change of them waits, be it refused or not.
 */
export async function findDeletedReports(type: LaporanType, ids: readonly string[], userId: string): Promise<string[]> {
  const rows = await getDb().all<{ id: string }>(
    `SELECT resource_client_id AS id FROM foto_upload_queue AS foto
     WHERE resource = ? AND resource_client_id ${IN_JSON_LIST} AND status IN ${sqlList(FOTO_UNDELIVERED)}
     GROUP BY resource_client_id
     HAVING MIN((last_error IS ? OR ${GONE_FROM_SERVER}) AND ${sentByUser('foto')}) = 1`,
    [type, JSON.stringify(ids), REPORT_DELETED, Date.now() - DAY_MS, userId],
  );
  return rows.map(({ id }) => id);
}

/** The records of a kind that still wait for one of their photos to arrive, in one group or in any. */
export async function listRecordsAwaitingFotos(
  type: LaporanType,
  userId: string,
  { group, db = getDb() }: { group?: FotoGroup; db?: Statements } = {},
): Promise<string[]> {
  const rows = await db.all<{ id: string }>(
    `SELECT DISTINCT resource_client_id AS id FROM foto_upload_queue AS foto
     WHERE resource = ? AND status IN ${sqlList(FOTO_UNDELIVERED)} AND ${sentByUser('foto')}
       AND foto_group IS COALESCE(?, foto_group)`,
    [type, userId, group ?? null],
  );
  return rows.map(({ id }) => id);
}
