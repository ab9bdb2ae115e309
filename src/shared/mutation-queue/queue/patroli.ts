import type { Statements } from '@/platform/database/types';
import { IN_JSON_LIST, insertRow, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';

import { PATROL_TYPES } from '../lanes';
import { ACCEPTED, GIVEN_UP, ON_ITS_WAY, type MutationQueueRow } from '../row';

export interface PatrolRow extends Pick<
  MutationQueueRow,
  'id' | 'type' | 'resource_id' | 'status' | 'error_category' | 'last_error' | 'created_at'
> {
  /** The payload, of changes of sessions alone: thousands of results may be waiting. */
  isi: string | null;
}

// A "+" keeps SQLite from using that column's index, which would be the slower one.
const OF_PATROLS = `user_id = ? AND +resource_type IN ${sqlList(PATROL_TYPES)}`;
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
    `SELECT DISTINCT resource_id AS id FROM mutation_queue WHERE ${OF_PATROLS} AND status <> '${ACCEPTED}'`,
    [userId],
  );
  return rows.map(({ id }) => id);
}

/** The sessions that a user has deleted, as far as the outbox remembers. One whose deletion was refused isn't among them. */
export async function getDeletedPatrols(userId: string, db: Statements = getDb()): Promise<string[]> {
  const rows = await db.all<{ id: string }>(
    `SELECT resource_id AS id FROM mutation_queue
     WHERE ${OF_PATROLS} AND type = 'inspeksi_rutin.hapus' AND status NOT IN ${sqlList(GIVEN_UP)}`,
    [userId],
  );
  return rows.map(({ id }) => id);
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

/** By result, the session that it was added to. A correction names only its result. */
export async function getSessionsOfResults(userId: string, db: Statements = getDb()): Promise<Map<string, string>> {
  const rows = await db.all<{ result: string; session: string }>(
    `SELECT resource_id AS result, json_extract(payload, '$.inspeksiId') AS session FROM mutation_queue
     WHERE ${OF_PATROLS} AND type = 'inspeksi_rutin.hasil'`,
    [userId],
  );
  return new Map(rows.map(({ result, session }) => [result, session]));
}

const TAIL = 10;

/** A new id between two others. The tail of an id is random, and whatever stands before it is kept. */
function idBetween(previous: string | undefined, next: string): string {
  const head = next.slice(0, -TAIL);
  const tailOf = (id: string) => parseInt(id.slice(-TAIL), 16);
  const least = previous?.startsWith(head) ? tailOf(previous) + 1 : 0;
  const tail = least + Math.floor(Math.random() * (tailOf(next) - least));
  return head + tail.toString(16).padStart(TAIL, '0');
}

type NewRow = Pick<MutationQueueRow, 'type' | 'resource_type' | 'resource_id' | 'payload' | 'client_action_at'>;

/**
 * Queues a change of a patrol before another one of its lane. Whoever reads the outbox relies on it that the rows of a lane are
 * stored in their order, so those behind the new one are stored anew. Returns its id.
 */
export async function insertPatrolRowBefore(
  tx: Statements,
  userId: string,
  change: NewRow,
  next: Pick<PatrolRow, 'id' | 'created_at'>,
): Promise<string> {
  const last = await tx.first<{ rowid: number }>('SELECT MAX(rowid) AS rowid FROM mutation_queue');
  const rowid = (last?.rowid ?? 0) + 1;
  const behind = `${OF_PATROLS} AND (created_at, id) >= (?, ?)`;
  const place = [userId, next.created_at, next.id];
  await tx.run(
    `UPDATE mutation_queue SET rowid = rowid - (SELECT MIN(rowid) FROM mutation_queue WHERE ${behind}) + ?
     WHERE ${behind}`,
    [...place, rowid + 1, ...place],
  );
  const previous = await tx.first<{ id: string }>(
    `SELECT id FROM mutation_queue WHERE ${OF_PATROLS} AND (created_at, id) < (?, ?)
     ORDER BY created_at DESC, id DESC LIMIT 1`,
    place,
  );
  const id = idBetween(previous?.id, next.id);
  const now = Date.now();
  const row = { ...change, id, user_id: userId, status: 'pending', created_at: next.created_at, updated_at: now };
  await insertRow(tx, 'mutation_queue', { ...row, rowid });
  return id;
}

/** Changes that were recorded after this time, by a clock that was ahead, get it as theirs. */
export async function dateNoLaterThan(tx: Statements, ids: readonly string[], latest: number): Promise<void> {
  await tx.run(`UPDATE mutation_queue SET client_action_at = MIN(client_action_at, ?) WHERE id ${IN_JSON_LIST}`, [
    latest,
    JSON.stringify(ids),
  ]);
}

/** Puts results into another session, before they are sent. */
export async function moveResults(tx: Statements, ids: readonly string[], sessionId: string): Promise<void> {
  await tx.run(`UPDATE mutation_queue SET payload = json_set(payload, '$.inspeksiId', ?) WHERE id ${IN_JSON_LIST}`, [
    sessionId,
    JSON.stringify(ids),
  ]);
}
