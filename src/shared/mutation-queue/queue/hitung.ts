import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { isPlainObject, parseJson } from '@/shared/util/json';

import {
  CREATES_RECORD,
  GIVEN_UP,
  IS_STATUS_MOVE,
  LEFT_BEHIND,
  ON_ITS_WAY,
  REFUSED,
  UNSETTLED,
  type MutationStatus,
} from '../row';

const countOf = (statuses: readonly MutationStatus[]) => `COUNT(*) FILTER (WHERE status IN ${sqlList(statuses)})`;

/** A row counts in every set that holds its status. */
export interface MutationCounts {
  inFlight: number;
  onItsWay: number;
  unsettled: number;
  givenUp: number;
  refused: number;
}

/** Counts the changes of one user, or of everybody who has used this phone. */
export async function countMutations(userId?: string): Promise<MutationCounts> {
  const counts = await getDb().first<MutationCounts>(
    `SELECT ${countOf(['in_flight'])} AS inFlight, ${countOf(ON_ITS_WAY)} AS onItsWay, ${countOf(UNSETTLED)} AS unsettled,
            ${countOf(GIVEN_UP)} AS givenUp, ${countOf(REFUSED)} AS refused
     FROM mutation_queue WHERE user_id = COALESCE(?, user_id)`,
    [userId ?? null],
  );
  return counts!;
}

/** Whether a user's changes of any of these records haven't been settled. */
export async function hasUnsettled(userId: string, resourceIds: readonly string[]): Promise<boolean> {
  const sql = `SELECT 1 FROM mutation_queue
    WHERE resource_id ${IN_JSON_LIST} AND +user_id = ? AND +status IN ${sqlList(UNSETTLED)} LIMIT 1`;
  return (await getDb().first(sql, [JSON.stringify(resourceIds), userId])) !== null;
}

/** Counts the records that a user has made on this phone and the server doesn't have yet. A patrol counts once. */
export async function countUnsentRecords(userId: string): Promise<number> {
  const row = await getDb().first<{ jumlah: number }>(
    `SELECT COUNT(*) AS jumlah FROM mutation_queue
     WHERE user_id = ? AND status IN ${sqlList(ON_ITS_WAY)} AND ${CREATES_RECORD} AND type <> 'inspeksi_rutin.hasil'`,
    [userId],
  );
  return row?.jumlah ?? 0;
}

/** The number of rows in each status that has any, whoever they belong to. */
export function countMutationsByStatus(): Promise<{ status: MutationStatus; count: number }[]> {
  return getDb().all('SELECT status, COUNT(*) AS count FROM mutation_queue GROUP BY status');
}

/** Counts, by account, the changes that everybody but this user has left on the phone. */
export function countMutationsOfOthers(userId: string): Promise<{ userId: string; count: number }[]> {
  return getDb().all(
    `SELECT user_id AS userId, COUNT(*) AS count FROM mutation_queue
     WHERE status IN ${sqlList(LEFT_BEHIND)} AND user_id <> ? GROUP BY user_id`,
    [userId],
  );
}

interface StatusMoveCounts {
  laporanId: string;
  pendingWorkflow: number;
  failedWorkflow: number;
}

/** Counts a user's status moves of these records. Without ids, of all records that have one waiting or given up. */
export function countStatusMoves(userId: string, resourceIds?: readonly string[]): Promise<StatusMoveCounts[]> {
  const chosen = resourceIds ? `resource_id ${IN_JSON_LIST}` : `status IN ${sqlList([...ON_ITS_WAY, ...GIVEN_UP])}`;
  return getDb().all<StatusMoveCounts>(
    `SELECT resource_id AS laporanId, ${countOf(ON_ITS_WAY)} AS pendingWorkflow, ${countOf(GIVEN_UP)} AS failedWorkflow
     FROM mutation_queue WHERE ${chosen} AND +user_id = ? AND ${IS_STATUS_MOVE} GROUP BY resource_id`,
    [...(resourceIds ? [JSON.stringify(resourceIds)] : []), userId],
  );
}

/** The status that a user's newest waiting move of a record leads to. Null without such a move, empty when it doesn't say. */
export async function getStatusMoveTarget(userId: string, resourceId: string): Promise<string | null> {
  const row = await getDb().first<{ snapshot: string | null }>(
    `SELECT optimistic_snapshot AS snapshot FROM mutation_queue
     WHERE resource_id = ? AND +user_id = ? AND ${IS_STATUS_MOVE} AND status IN ${sqlList(ON_ITS_WAY)}
     ORDER BY created_at DESC, id DESC LIMIT 1`,
    [resourceId, userId],
  );
  if (!row) return null;
  const snapshot = parseJson(row.snapshot ?? '');
  return isPlainObject(snapshot) && typeof snapshot.status === 'string' ? snapshot.status : '';
}
