import type { SqlValue, Statements } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { placeholders, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';

import type { ChangeContent, ReadChange } from '../change-rules';
import { seenBy } from '../isian';
import {
  ACCEPTED,
  CREATES_RECORD,
  GIVEN_UP,
  NOT_YET_REPLICATED,
  UNSETTLED,
  type MutationQueueRow,
  type MutationStatus,
} from '../row';

export function getMutation(id: string, db: Statements = getDb()): Promise<MutationQueueRow | null> {
  return db.first<MutationQueueRow>('SELECT * FROM mutation_queue WHERE id = ?', [id]);
}

/** For whoever must not miss a row: after weeks without a signal, hundreds wait. */
export const ALL_ROWS = -1;

export interface MutationFilter {
  /** Defaults to the signed-in user, and to everybody when nobody is signed in. */
  userId?: string;
  status?: MutationStatus | readonly MutationStatus[];
  resourceId?: string;
  resourceType?: string | readonly string[];
  limit?: number;
}

/** Reads the rows that match, the oldest first. */
export function getMutations(filter: MutationFilter = {}): Promise<MutationQueueRow[]> {
  const { userId = useAuth.getState().user?.id, status, resourceId, resourceType, limit = 200 } = filter;
  const kolom = { user_id: userId, status, resource_id: resourceId, resource_type: resourceType };
  const syarat = Object.entries(kolom).flatMap(([nama, nilai]) =>
    nilai === undefined ? [] : [{ nama, nilai: [nilai].flat() }],
  );
  const teks = syarat.map(({ nama, nilai }) => `${nama} IN (${placeholders(nilai)})`);
  return getDb().all<MutationQueueRow>(
    `SELECT * FROM mutation_queue WHERE ${['1', ...teks].join(' AND ')} ORDER BY created_at, id LIMIT ?`,
    [...syarat.flatMap(({ nilai }) => nilai), limit],
  );
}

/**
 * Finds the newest pending row of a type for a record. `updatePendingPayload` tells whether it can still be changed.
 * @public The app itself doesn't call it.
 */
export function findPendingMutation(
  type: string,
  resourceType: string,
  resourceId: string,
): Promise<{ id: string } | null> {
  return getDb().first<{ id: string }>(
    `SELECT id FROM mutation_queue
     WHERE type = ? AND resource_type = ? AND resource_id = ? AND status = 'pending'
     ORDER BY created_at DESC, id DESC LIMIT 1`,
    [type, resourceType, resourceId],
  );
}

/** @public The app itself doesn't call it. */
export async function getOptimisticSnapshot(id: string): Promise<unknown> {
  const row = await getMutation(id);
  return parseJson(row?.optimistic_snapshot ?? 'null') ?? null;
}

async function hitung(syarat: string, nilai: readonly SqlValue[]): Promise<number> {
  const row = await getDb().first<{ jumlah: number }>(
    `SELECT COUNT(*) AS jumlah FROM mutation_queue WHERE ${syarat}`,
    nilai,
  );
  return row?.jumlah ?? 0;
}

/** Counts a user's changes that aren't settled, and those that were accepted in the last minutes. */
export async function countPending(userId = useAuth.getState().user?.id): Promise<number> {
  if (!userId) return 0;
  return hitung(`user_id = ? AND status IN ${sqlList(NOT_YET_REPLICATED)}`, [userId]);
}

/** Whether the record's create is still on its way. */
export async function hasUnsyncedCreate(resourceType: string, resourceId: string): Promise<boolean> {
  const jumlah = await hitung(
    `resource_type = ? AND resource_id = ? AND type LIKE '%.create' AND status IN ${sqlList(UNSETTLED)}`,
    [resourceType, resourceId],
  );
  return jumlah > 0;
}

/**
 * The changes of this type that the server has just accepted from the record's author. What he saw in a form that was open beside
 * them, or that doesn't show changes that wait, is older: his own work must not pass for a colleague's.
 */
export async function getJustAccepted({
  type,
  resourceId,
}: Pick<ReadChange, 'type' | 'resourceId'>): Promise<ChangeContent[]> {
  const accepted = await getMutations({ resourceId, status: ACCEPTED });
  return accepted
    .filter((row) => row.type === type)
    .map((row) => ({ payload: objekAtauKosong(parseJson(row.payload)), seen: seenBy(row) ?? {} }));
}

/** The changes of one record, whoever made them, the oldest first. */
export function getMutationsOfRecord(
  resourceType: string,
  resourceId: string,
  db: Statements = getDb(),
): Promise<MutationQueueRow[]> {
  return db.all<MutationQueueRow>(
    'SELECT * FROM mutation_queue WHERE resource_type = ? AND resource_id = ? ORDER BY created_at, id',
    [resourceType, resourceId],
  );
}

/** Whether the outbox holds any change of the record, in any status. */
export async function hasAnyMutation(db: Statements, resourceId: string): Promise<boolean> {
  return (await db.first('SELECT 1 FROM mutation_queue WHERE resource_id = ? LIMIT 1', [resourceId])) !== null;
}

export type BlockingMutation = Pick<MutationQueueRow, 'status' | 'next_retry_at'>;

/** Of the signed-in user's changes of a record in these statuses, the one that is due first. */
export function findFirstDue(
  resourceId: string,
  statuses: readonly MutationStatus[],
): Promise<BlockingMutation | null> {
  return getDb().first<BlockingMutation>(
    `SELECT status, next_retry_at FROM mutation_queue
     WHERE resource_id = ? AND +user_id = COALESCE(?, user_id) AND +status IN (${placeholders(statuses)})
     ORDER BY COALESCE(next_retry_at, 0) LIMIT 1`,
    [resourceId, useAuth.getState().user?.id ?? null, ...statuses],
  );
}

/** The signed-in user's create of a record that was given up, unless another create of that record was accepted. */
export function findGivenUpCreate(resourceId: string): Promise<BlockingMutation | null> {
  return getDb().first<BlockingMutation>(
    `SELECT status, next_retry_at FROM mutation_queue
     WHERE resource_id = ? AND +user_id = COALESCE(?, user_id) AND ${CREATES_RECORD} AND +status IN ${sqlList(GIVEN_UP)}
       AND NOT EXISTS (
         SELECT 1 FROM mutation_queue WHERE resource_id = ? AND ${CREATES_RECORD} AND +status = '${ACCEPTED}'
       )`,
    [resourceId, useAuth.getState().user?.id ?? null, resourceId],
  );
}
