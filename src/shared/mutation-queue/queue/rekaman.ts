import type { Statements } from '@/platform/database/types';
import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { DAY_MS } from '@/shared/util/durasi';

import {
  ACCEPTED,
  CAN_BECOME_DRAFT,
  CREATES_RECORD,
  EDIT_TYPE_SUFFIX,
  GIVEN_UP,
  IS_STATUS_MOVE,
  IS_STUCK,
  NOT_YET_REPLICATED,
  ON_ITS_WAY,
  REFUSED,
  UNSETTLED,
  type MutationQueueRow,
  type MutationStatus,
} from '../row';

/** What a screen needs of a change in order to show it. */
export interface ShownChange extends Pick<
  MutationQueueRow,
  | 'id'
  | 'user_id'
  | 'type'
  | 'resource_id'
  | 'status'
  | 'optimistic_snapshot'
  | 'client_action_at'
  | 'updated_at'
  | 'last_error'
  | 'error_category'
> {
  /** The status that the user saw. Only a status move has it. */
  expected_from: string | null;
  /** The `updatedAt` of the record that the user saw. Only an edit has it. */
  version: string | null;
  /** 1 for a refused create whose form can be opened again. */
  can_become_draft: 0 | 1;
  /** 1 for one that the server doesn't take although it answers. */
  is_stuck: 0 | 1;
}

interface ChangeFilter {
  resourceType: string;
  resourceId?: string;
  /** Without it, everybody's. */
  userId?: string | null;
}

function getChanges({ resourceType, resourceId, userId }: ChangeFilter, statuses: readonly MutationStatus[]) {
  return getDb().all<ShownChange>(
    `SELECT id, user_id, type, resource_id, status, optimistic_snapshot, client_action_at, updated_at,
       last_error, error_category,
       CASE WHEN ${IS_STATUS_MOVE} THEN json_extract(payload, '$.expectedFrom') END AS expected_from,
       CASE WHEN type LIKE '%${EDIT_TYPE_SUFFIX}' THEN json_extract(payload, '$.updatedAt') END AS version,
       ${CAN_BECOME_DRAFT} AS can_become_draft, ${IS_STUCK} AS is_stuck
     FROM mutation_queue
     WHERE resource_type = ? AND resource_id = COALESCE(?, resource_id) AND user_id = COALESCE(?, user_id)
       AND +status IN ${sqlList(statuses)}
     ORDER BY created_at, id`,
    [Date.now() - DAY_MS, resourceType, resourceId ?? null, userId ?? null],
  );
}

/** The changes that wait or were accepted in the last minutes, the oldest first. */
export const getShownChanges = (filter: ChangeFilter) => getChanges(filter, NOT_YET_REPLICATED);

/** The changes that go again only when somebody retries them, the oldest first. */
export const getGivenUpChanges = (filter: ChangeFilter) => getChanges(filter, GIVEN_UP);

/** Both of these, the oldest first. Whoever shows both reads them at once: a change that is just being refused is then never missing. */
export const getAllChanges = (filter: ChangeFilter) => getChanges(filter, [...NOT_YET_REPLICATED, ...GIVEN_UP]);

/** The changes with which a user makes records of these types, whatever has become of them. */
export function getCreates(userId: string, resourceTypes: readonly string[]): Promise<MutationQueueRow[]> {
  return getDb().all<MutationQueueRow>(
    `SELECT * FROM mutation_queue
     WHERE resource_type ${IN_JSON_LIST} AND +user_id = ? AND ${CREATES_RECORD} ORDER BY created_at, id`,
    [JSON.stringify(resourceTypes), userId],
  );
}

/** The waiting status moves of those records of a user that the server has already, the oldest first. */
export function getMovesAtServer(userId: string, resourceTypes: readonly string[]): Promise<MutationQueueRow[]> {
  return getDb().all<MutationQueueRow>(
    `SELECT * FROM mutation_queue AS pindah
     WHERE user_id = ? AND +resource_type ${IN_JSON_LIST} AND ${IS_STATUS_MOVE} AND +status IN ${sqlList(ON_ITS_WAY)}
       AND NOT EXISTS (
         SELECT 1 FROM mutation_queue AS baru
         WHERE baru.resource_id = pindah.resource_id AND ${CREATES_RECORD} AND +status IN ${sqlList(ON_ITS_WAY)})
     ORDER BY created_at, id`,
    [userId, JSON.stringify(resourceTypes)],
  );
}

/** Whether the worker has taken a row, or got its answer, since it was read: then the server may know of it. */
export async function hasMoved(tx: Statements, { id, status, updated_at }: MutationQueueRow): Promise<boolean> {
  const sql = 'SELECT 1 FROM mutation_queue WHERE id = ? AND (status <> ? OR updated_at <> ?)';
  return (await tx.first(sql, [id, status, updated_at])) !== null;
}

/** SQL for the ids of the changes that were given up, for the photo queue's statements. */
export const GIVEN_UP_IDS = `(SELECT id FROM mutation_queue WHERE status IN ${sqlList(GIVEN_UP)})`;

/** SQL for the ids of the records whose every create was given up, so that the server has no place for their photos. */
export const REFUSED_RECORD_IDS = `(
  SELECT resource_id FROM mutation_queue WHERE ${CREATES_RECORD}
  GROUP BY resource_id HAVING MIN(status IN ${sqlList(GIVEN_UP)}) = 1)`;

/** SQL for the ids of the records with changes that the server hasn't accepted. A refused one may be sent again. */
export const UNACCEPTED_RECORD_IDS = `(SELECT resource_id FROM mutation_queue WHERE status <> '${ACCEPTED}')`;

/**
 * SQL for the records of a user that have changes on their way, each with when the first of those may go (`due`), or 0. The user's
 * id is bound to it.
 */
export const RECORDS_ON_THEIR_WAY = `(
  SELECT resource_id, MIN(IIF(status = 'pending', COALESCE(next_retry_at, 0), 0)) AS due FROM mutation_queue
  WHERE user_id = ? AND status IN ${sqlList(ON_ITS_WAY)} GROUP BY resource_id)`;

/**
 * SQL for a field of a record as its waiting changes show it, as JSON. Null when none of them has changed it. Both that it is asked with
 * are SQL expressions.
 */
export const waitingField = (resourceId: string, field: string) => `(
  SELECT COALESCE(json_extract(optimistic_snapshot, '$.laporan.' || ${field}),
    json_extract(optimistic_snapshot, '$.' || ${field})) AS shown
  FROM mutation_queue AS change
  WHERE change.resource_id = ${resourceId} AND +change.status IN ${sqlList(UNSETTLED)} AND shown IS NOT NULL
  ORDER BY change.rowid DESC LIMIT 1)`;

/** Whether the server has refused to make this record. */
export async function isRecordRefused(tx: Statements, resourceId: string): Promise<boolean> {
  return (await tx.first(`SELECT 1 FROM ${REFUSED_RECORD_IDS} WHERE resource_id = ?`, [resourceId])) !== null;
}

export async function isRefused(tx: Statements, id: string): Promise<boolean> {
  return (await tx.first(`SELECT 1 FROM mutation_queue WHERE id = ? AND status IN ${sqlList(REFUSED)}`, [id])) !== null;
}

export async function removeMutations(tx: Statements, ids: readonly string[]): Promise<void> {
  await tx.run(`DELETE FROM mutation_queue WHERE id ${IN_JSON_LIST}`, [JSON.stringify(ids)]);
}

/** Of these changes, those that were given up. */
export async function getGivenUpIds(ids: readonly string[], db: Statements = getDb()): Promise<string[]> {
  const sql = `SELECT id FROM mutation_queue WHERE id ${IN_JSON_LIST} AND status IN ${sqlList(GIVEN_UP)}`;
  const rows = await db.all<{ id: string }>(sql, [JSON.stringify(ids)]);
  return rows.map(({ id }) => id);
}
