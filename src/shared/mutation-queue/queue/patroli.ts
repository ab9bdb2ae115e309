import type { Statements } from '@/platform/database/types';
import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';

import { compareQueueOrder, PATROL_TYPES } from '../lanes';
import { CREATES_RECORD, GIVEN_UP, ON_ITS_WAY, type MutationQueueRow } from '../row';

export interface PatrolRow extends Pick<
  MutationQueueRow,
  'id' | 'type' | 'resource_id' | 'status' | 'error_category' | 'last_error' | 'created_at'
> {
  /** The payload, of changes of sessions alone: thousands of results may be waiting. */
  isi: string | null;
}

// A "+" keeps SQLite from using that column's index, which would be the slower one.
const OF_PATROLS = `user_id = ? AND +resource_type IN ${sqlList(PATROL_TYPES)}`;
const STARTS: readonly string[] = ['inspeksi_rutin.mulai', 'inspeksi_rutin.lanjut'];
const COLUMNS = `id, type, resource_id, status, error_category, last_error, created_at,
  CASE resource_type WHEN 'inspeksi_rutin' THEN payload END AS isi`;

/** A user's changes of patrols and results, in the order in which they go. With ids, only those of these records. */
export function getPatrolRows(
  userId: string,
  ids: readonly string[] | null = null,
  db: Statements = getDb(),
): Promise<PatrolRow[]> {
  const [only, values] = ids ? [`AND resource_id ${IN_JSON_LIST}`, [JSON.stringify(ids)]] : ['', []];
  return db.all<PatrolRow>(
    `SELECT ${COLUMNS} FROM mutation_queue WHERE ${OF_PATROLS} ${only} ORDER BY created_at, id`,
    [userId, ...values],
  );
}

/** The last change in the lane of a user's patrols. It reads from the end, because thousands of results may be waiting. */
export function getLastPatrolRow(userId: string, db: Statements = getDb()): Promise<PatrolRow | null> {
  return db.first<PatrolRow>(`SELECT ${COLUMNS} FROM mutation_queue WHERE ${OF_PATROLS} ORDER BY rowid DESC LIMIT 1`, [
    userId,
  ]);
}

/** The sessions and results of which the server hasn't accepted every change. */
export async function getUnacceptedPatrols(userId: string, db: Statements = getDb()): Promise<string[]> {
  const rows = await db.all<{ id: string }>(
    `SELECT DISTINCT resource_id AS id FROM mutation_queue WHERE ${OF_PATROLS} AND status <> 'sync_scheduled'`,
    [userId],
  );
  return rows.map(({ id }) => id);
}

export type UnacceptedPatrolRow = Pick<MutationQueueRow, 'resource_id' | 'type' | 'status' | 'last_error'>;

/** A user's changes of patrols that the server hasn't accepted, the oldest first. */
export function getUnacceptedPatrolRows(userId: string): Promise<UnacceptedPatrolRow[]> {
  return getDb().all<UnacceptedPatrolRow>(
    `SELECT resource_id, type, status, last_error FROM mutation_queue
     WHERE ${OF_PATROLS} AND status <> 'sync_scheduled' ORDER BY created_at, id`,
    [userId],
  );
}

/** A user's results that the server will never get unless somebody retries them. */
export async function getLostResults(userId: string): Promise<string[]> {
  const rows = await getDb().all<{ id: string }>(
    `SELECT resource_id AS id FROM mutation_queue
     WHERE ${OF_PATROLS} AND type = 'inspeksi_rutin.hasil' AND status IN ${sqlList(GIVEN_UP)}`,
    [userId],
  );
  return rows.map(({ id }) => id);
}

/** Counts a user's starts and results that the server will never get unless somebody retries them. */
export async function countLostPatrols(userId: string): Promise<number> {
  const row = await getDb().first<{ jumlah: number }>(
    `SELECT COUNT(*) AS jumlah FROM mutation_queue
     WHERE ${OF_PATROLS} AND ${CREATES_RECORD} AND status IN ${sqlList(GIVEN_UP)}`,
    [userId],
  );
  return row?.jumlah ?? 0;
}

/** The place of the last result that a user has added to a session, as far as the outbox remembers; -1 without any. */
export async function getLastAddedPlace(userId: string, sessionId: string): Promise<number> {
  const row = await getDb().first<{ place: number | null }>(
    `SELECT MAX(json_extract(payload, '$.hasil.urutan')) AS place FROM mutation_queue
     WHERE ${OF_PATROLS} AND type = 'inspeksi_rutin.hasil' AND json_extract(payload, '$.inspeksiId') = ?`,
    [userId, sessionId],
  );
  return row?.place ?? -1;
}

/** Whether a user's changes of patrols are on their way. */
export async function arePatrolsOnTheirWay(userId: string): Promise<boolean> {
  const sql = `SELECT 1 FROM mutation_queue WHERE ${OF_PATROLS} AND status IN ${sqlList(ON_ITS_WAY)} LIMIT 1`;
  return (await getDb().first(sql, [userId])) !== null;
}

/**
 * The given-up changes of the session that a change belongs to, in their order and from the start or continuation that was
 * refused before it. Empty if there was none. The server refuses what is recorded in a session that doesn't run.
 */
export async function getGivenUpWithStart(change: MutationQueueRow, db: Statements = getDb()): Promise<string[]> {
  const rows = await db.all<PatrolRow & { session: string | null }>(
    `SELECT ${COLUMNS}, CASE resource_type WHEN 'inspeksi_rutin' THEN resource_id
       ELSE json_extract(payload, '$.inspeksiId') END AS session
     FROM mutation_queue WHERE ${OF_PATROLS} ORDER BY created_at, id`,
    [change.user_id],
  );
  // A correction names only its result, whose own change names the session.
  const sessionOf = new Map(rows.flatMap((row) => (row.session ? [[row.resource_id, row.session]] : [])));
  const session = sessionOf.get(change.resource_id);
  const givenUp = rows.filter(
    (row) => session !== undefined && sessionOf.get(row.resource_id) === session && GIVEN_UP.includes(row.status),
  );
  const start = givenUp.findIndex(({ type }) => STARTS.includes(type));
  const isBehind = start >= 0 && compareQueueOrder(givenUp[start]!, change) <= 0;
  return isBehind ? givenUp.slice(start).map(({ id }) => id) : [];
}
