import type { Statements } from '@/platform/database/types';
import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import type { EditedRecord } from '@/shared/mutation-queue/followers';
import { GIVEN_UP_IDS, waitingField } from '@/shared/mutation-queue/queue/rekaman';
import { recordLacks } from '@/shared/offline/record-lacks';
import type { OwnPhoto } from '@/shared/versi/eviden-rekan';

import type { FotoGroup, LaporanType } from '../jenis';
import { RESOURCE_FOTO_PER_EVIDEN } from '../kunci-slot';
import {
  DELIVERED_AT,
  FOTO_ON_ITS_WAY,
  FOTO_UNDELIVERED,
  HELD_BY_REFUSAL,
  IS_TAKEN_OUT,
  sentByUser,
  type FotoUploadQueueRow,
  type FotoUploadStatus,
} from './baris';

export interface FotoQueueStats {
  pending: number;
  /** Waits for somebody to retry a refused change. */
  held: number;
  inProgress: number;
  failed: number;
  success: number;
}

/** The number of rows in each status that has any. */
export function countFotosByStatus(): Promise<{ status: FotoUploadStatus; count: number }[]> {
  return getDb().all('SELECT status, COUNT(*) AS count FROM foto_upload_queue GROUP BY status');
}

/**
 * Counts the photos of all reports, or those of one without what others have taken out of it. With a user, only the photos that he
 * sends.
 */
export async function getQueueStats(laporanId?: string, userId?: string): Promise<FotoQueueStats> {
  const stats = await getDb().first<FotoQueueStats>(
    `SELECT COUNT(*) FILTER (WHERE status = 'pending' AND NOT ${HELD_BY_REFUSAL}) AS pending,
            COUNT(*) FILTER (WHERE ${HELD_BY_REFUSAL}) AS held,
            COUNT(*) FILTER (WHERE status = 'in_progress') AS inProgress,
            COUNT(*) FILTER (WHERE status = 'failed') AS failed,
            COUNT(*) FILTER (WHERE status = 'success') AS success
     FROM foto_upload_queue AS foto
     WHERE resource_client_id = COALESCE(?, resource_client_id) AND NOT (? AND ${IS_TAKEN_OUT})
       AND (${sentByUser('foto')} OR ?)`,
    [laporanId ?? null, Number(laporanId !== undefined), userId ?? null, Number(userId === undefined)],
  );
  return stats!;
}

export interface FotoCounts {
  waiting: number;
  failed: number;
  /** Of the waiting photos, those that are being uploaded. */
  inFlight: number;
  /** Of the waiting photos, those that can't go until somebody retries a refused change. */
  held: number;
}

/** Counts the photos that this user sends and the server doesn't have yet. */
export async function countFotosOfUser(userId: string): Promise<FotoCounts> {
  const counts = await getDb().first<FotoCounts>(
    `SELECT COUNT(*) FILTER (WHERE status IN ${sqlList(FOTO_ON_ITS_WAY)}) AS waiting,
            COUNT(*) FILTER (WHERE status = 'failed') AS failed,
            COUNT(*) FILTER (WHERE status = 'in_progress') AS inFlight,
            COUNT(*) FILTER (WHERE ${HELD_BY_REFUSAL}) AS held
     FROM foto_upload_queue AS foto WHERE ${sentByUser('foto')}`,
    [userId],
  );
  return counts!;
}

/** Counts the undelivered photos that came with one of these edits, or that belong to one of these reports. */
export async function countFotosOf({
  editIds,
  laporanIds,
}: {
  editIds: string[];
  laporanIds: string[];
}): Promise<number> {
  const row = await getDb().first<{ count: number }>(
    `SELECT COUNT(*) AS count FROM foto_upload_queue
     WHERE status IN ${sqlList(FOTO_UNDELIVERED)} AND (added_by_mutation ${IN_JSON_LIST} OR resource_client_id ${IN_JSON_LIST})`,
    [JSON.stringify(editIds), JSON.stringify(laporanIds)],
  );
  return row?.count ?? 0;
}

/** Counts, by account, the photos that everybody but this user has left on the phone. */
export function countFotosOfOthers(userId: string): Promise<{ userId: string; count: number }[]> {
  return getDb().all(
    `SELECT owner_user_id AS userId, COUNT(*) AS count FROM foto_upload_queue
     WHERE status IN ${sqlList(FOTO_UNDELIVERED)} AND owner_user_id <> ? GROUP BY owner_user_id`,
    [userId],
  );
}

interface LaporanFotoCounts {
  laporanId: string;
  pendingFoto: number;
  inProgressFoto: number;
  failedFoto: number;
}

/**
 * Counts the photos of these reports that this user sends, without what others have taken out of them. Without ids, of all reports
 * that have an undelivered one. Photos behind a refused change count as failed: they don't go by themselves.
 */
export function countFotosByLaporan(userId: string, laporanIds?: readonly string[]): Promise<LaporanFotoCounts[]> {
  const chosen = laporanIds ? `resource_client_id ${IN_JSON_LIST}` : `status IN ${sqlList(FOTO_UNDELIVERED)}`;
  return getDb().all<LaporanFotoCounts>(
    `SELECT resource_client_id AS laporanId,
            COUNT(*) FILTER (WHERE status = 'pending' AND NOT ${HELD_BY_REFUSAL}) AS pendingFoto,
            COUNT(*) FILTER (WHERE status = 'in_progress') AS inProgressFoto,
            COUNT(*) FILTER (WHERE status = 'failed' OR ${HELD_BY_REFUSAL}) AS failedFoto
     FROM foto_upload_queue AS foto
     WHERE ${sentByUser('foto')} AND ${chosen} AND NOT ${IS_TAKEN_OUT} GROUP BY resource_client_id`,
    [userId, ...(laporanIds ? [JSON.stringify(laporanIds)] : [])],
  );
}

/** The ids of a report's rows, in any status. */
export async function idAntreanFotoLaporan(
  laporanType: LaporanType,
  laporanId: string,
  db: Statements = getDb(),
): Promise<string[]> {
  const rows = await db.all<{ id: string }>(
    'SELECT id FROM foto_upload_queue WHERE resource = ? AND resource_client_id = ?',
    [laporanType, laporanId],
  );
  return rows.map(({ id }) => id);
}

/** Counts a report's photos that this user is sending. One that waits for a refused change isn't on its way. */
export async function hitungFotoMasihDikirim(
  laporanType: LaporanType,
  laporanId: string,
  userId: string | null | undefined,
): Promise<number> {
  const row = await getDb().first<{ jumlah: number }>(
    `SELECT COUNT(*) AS jumlah FROM foto_upload_queue AS foto
     WHERE resource = ? AND resource_client_id = ? AND status IN ${sqlList(FOTO_ON_ITS_WAY)} AND ${sentByUser('foto')}
       AND NOT ${HELD_BY_REFUSAL}`,
    [laporanType, laporanId, userId ?? null],
  );
  return row?.jumlah ?? 0;
}

const BELONGS_TO_ROW = 'COALESCE(parent_child_id, parent_child_temp_id) IS NOT NULL';

/** SQL for the field of a report that names a photo: the list of its group, or the rows that it belongs to. */
const FIELD = `CASE WHEN NOT ${BELONGS_TO_ROW}
    THEN 'foto' || UPPER(SUBSTR(foto_group, 1, 1)) || SUBSTR(foto_group, 2) || 'Urls'
  WHEN resource = '${RESOURCE_FOTO_PER_EVIDEN}' THEN 'eviden' ELSE 'jurusan' END`;

/**
 * SQL condition for a delivered photo that somebody has replaced or removed: the report was read since, and screens show it without
 * the photo.
 */
const HILANG_DARI_LAPORAN = `(status = 'success' AND ${recordLacks({
  kind: "REPLACE(resource, 'laporan_', '')",
  resourceId: 'resource_client_id',
  since: DELIVERED_AT,
  texts: ['server_url', 'foto_hash', 'local_path'],
  inList: `resource LIKE 'laporan_%' AND NOT ${BELONGS_TO_ROW}`,
  shown: waitingField('resource_client_id', FIELD),
})})`;

/**
 * SQL condition for the photos that screens show: none that an edit has taken out or that the report has lost, nor one
 * that came with an edit that was refused for good.
 */
export const MASIH_DI_LAPORAN = `removed_by_mutation IS NULL AND NOT ${HILANG_DARI_LAPORAN}
  AND NOT ${IS_TAKEN_OUT}
  AND (added_by_mutation IS NULL OR added_by_mutation NOT IN ${GIVEN_UP_IDS})`;

/** Counts the photos of these records that screens show and the server doesn't have. */
export async function countShownUndelivered(laporanIds: readonly string[]): Promise<number> {
  const row = await getDb().first<{ count: number }>(
    `SELECT COUNT(*) AS count FROM foto_upload_queue
     WHERE resource_client_id ${IN_JSON_LIST} AND status IN ${sqlList(FOTO_UNDELIVERED)} AND ${MASIH_DI_LAPORAN}`,
    [JSON.stringify(laporanIds)],
  );
  return row?.count ?? 0;
}

/** Counts the photos of a report that screens show from this phone, but that only another of its users can send. */
export async function countFotosOfColleagues(laporanId: string, userId: string): Promise<number> {
  const row = await getDb().first<{ count: number }>(
    `SELECT COUNT(*) AS count FROM foto_upload_queue
     WHERE resource_client_id = ? AND owner_user_id <> ? AND status IN ${sqlList(FOTO_UNDELIVERED)} AND ${MASIH_DI_LAPORAN}`,
    [laporanId, userId],
  );
  return row?.count ?? 0;
}

/** A photo as the phone can show it before the server does. */
export interface PendingFoto {
  group: string;
  index: number;
  subPath: string;
  localPath: string;
  hash: string | null;
  /** JSON: see `FotoUploadQueueRow`. */
  replaces: string | null;
  /** The server has it. */
  sampai: 0 | 1;
}

/** Reads a report's photos that screens show from the phone. Of two for one slot, the newer comes last. */
export function getPendingFotoForLaporan(
  laporanType: LaporanType,
  laporanId: string,
  { includeRetained = false } = {},
): Promise<PendingFoto[]> {
  return getDb().all<PendingFoto>(
    `SELECT foto_group AS "group", photo_index AS "index", local_path AS localPath,
       COALESCE(sub_path, CASE resource WHEN ? THEN '/eviden/' || COALESCE(parent_child_id, parent_child_temp_id) END, '')
         AS subPath, foto_hash AS hash, status = 'success' AS sampai, replaces
     FROM foto_upload_queue
     WHERE resource = ? AND resource_client_id = ? AND local_path <> '' AND ${MASIH_DI_LAPORAN}
       AND (status <> 'success' OR (? AND retain_until > ?))
     ORDER BY foto_group, photo_index, rowid`,
    [RESOURCE_FOTO_PER_EVIDEN, laporanType, laporanId, Number(includeRetained), Date.now()],
  );
}

/** A photo of a report that the queue holds, be it on its way or delivered some days ago. */
export interface FotoAntrean {
  id: string;
  group: FotoGroup;
  index: number;
  status: FotoUploadStatus;
  localPath: string;
  hash: string | null;
  /** Null until it is delivered. */
  serverUrl: string | null;
  /** The row of the report that it belongs to, by this phone's id and by the server's. */
  parentChildTempId: string | null;
  parentChildId: string | null;
  /** The reading that a meter's photo shows, and in a balancing its side. */
  phasa: string | null;
  whenSlot: string | null;
  /** It came or went with an edit that was refused or still waits. No screen shows it, but its index is taken. */
  tersembunyi: 0 | 1;
  /** An edit has taken it out. */
  dibuang: 0 | 1;
  /** It was delivered so long ago that screens show it from the server alone. */
  lama: 0 | 1;
  /** The photos whose place it takes, as `photoIdentity` names them. Null where its index alone decides. */
  replaces: readonly string[] | null;
}

/**
 * Whether a delivered photo has had the place of an earlier one. The report doesn't tell that it lacks the earlier one when another of its
 * lists has the same picture.
 */
const telahMenggantikan = (baru: FotoAntrean, lama: FotoAntrean): boolean =>
  baru.status === 'success' &&
  baru.group === lama.group &&
  baru.parentChildTempId === lama.parentChildTempId &&
  Boolean(lama.hash && baru.replaces?.includes(lama.hash));

/** What the form of an edit has to know of a report's photos beside its record, the newest last. */
export async function getFotoAntrean(laporanType: LaporanType, laporanId: string): Promise<FotoAntrean[]> {
  return (await getSemuaFotoAntrean(laporanType, laporanId)).filter(({ tersembunyi }) => !tersembunyi);
}

/** The same with the hidden photos, for the save of an edit, which has to number its new photos around them. */
export async function getSemuaFotoAntrean(laporanType: LaporanType, laporanId: string): Promise<FotoAntrean[]> {
  const rows = await getDb().all<Omit<FotoAntrean, 'replaces'> & Pick<FotoUploadQueueRow, 'replaces'>>(
    `SELECT id, foto_group AS "group", photo_index AS "index", status, local_path AS localPath, foto_hash AS hash,
       server_url AS serverUrl, parent_child_temp_id AS parentChildTempId, parent_child_id AS parentChildId,
       phasa, when_slot AS whenSlot, NOT (${MASIH_DI_LAPORAN}) AS tersembunyi,
       removed_by_mutation IS NOT NULL AS dibuang, (status = 'success' AND retain_until <= ?) IS TRUE AS lama, replaces
     FROM foto_upload_queue WHERE resource = ? AND resource_client_id = ? ORDER BY rowid`,
    [Date.now(), laporanType, laporanId],
  );
  const semua = rows.map((row) => ({
    ...row,
    replaces: row.replaces === null ? null : (JSON.parse(row.replaces) as string[]),
  }));
  return semua.map((foto, ke) =>
    semua.slice(ke + 1).some((baru) => telahMenggantikan(baru, foto)) ? { ...foto, tersembunyi: 1 } : foto,
  );
}

/**
 * The photos, in any status, that an edit may have taken out of its record: none that came after it. Sent again later, it
 * would otherwise take those out too. Nor those of another user of this phone, unless it has removed them: they may arrive before it.
 */
export async function photosOfAuthor({ id, resource_id, user_id, created_at }: EditedRecord): Promise<OwnPhoto[]> {
  type Baris = Pick<FotoUploadQueueRow, 'foto_group' | 'parent_child_id' | 'parent_child_temp_id'> & { hash: string };
  const rows = await getDb().all<Baris>(
    `SELECT foto_hash AS hash, foto_group, parent_child_id, parent_child_temp_id FROM foto_upload_queue AS foto
     WHERE resource_client_id = ? AND foto_hash IS NOT NULL
       AND (? IN (added_by_mutation, removed_by_mutation) OR created_at <= ? AND ${sentByUser('foto')})`,
    [resource_id, id, created_at, user_id],
  );
  return rows.map(({ hash, foto_group: group, parent_child_id, parent_child_temp_id }) => ({
    hash,
    group,
    rows: [parent_child_id, parent_child_temp_id],
  }));
}

interface CoverFoto {
  laporanId: string;
  group: 'sebelum' | 'sesudah' | 'collage' | 'batang';
  localPath: string;
}

/** The photos that can stand for a report in a list, the newest last. Without ids, those of all reports. */
export function getPendingCoverFotos(
  laporanIds: readonly string[] | undefined,
  { includeRetained = false } = {},
): Promise<CoverFoto[]> {
  const ids = laporanIds ? JSON.stringify(laporanIds) : null;
  return getDb().all<CoverFoto>(
    `SELECT resource_client_id AS laporanId, foto_group AS "group", local_path AS localPath FROM foto_upload_queue
     WHERE foto_group IN ('sebelum', 'sesudah', 'collage', 'batang') AND ${MASIH_DI_LAPORAN}
       AND (status IN ${sqlList(FOTO_ON_ITS_WAY)} OR (? AND retain_until > ?))
       AND (? IS NULL OR resource_client_id ${IN_JSON_LIST})
     ORDER BY rowid`,
    [Number(includeRetained), Date.now(), ids, ids],
  );
}

/** Counts the photos of a kind of record that a user is sending. One that waits for a refused change isn't on its way. */
export async function countFotosOfType(laporanType: LaporanType, userId: string): Promise<number> {
  const row = await getDb().first<{ count: number }>(
    `SELECT COUNT(*) AS count FROM foto_upload_queue AS foto
     WHERE resource = ? AND status IN ${sqlList(FOTO_ON_ITS_WAY)} AND ${sentByUser('foto')} AND NOT ${HELD_BY_REFUSAL}`,
    [laporanType, userId],
  );
  return row?.count ?? 0;
}
