import { v7 as uuidv7 } from 'uuid';

import type { Statements } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { IN_JSON_LIST, insertRow } from '@/shared/db/sql';
import { flushDatabase, getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { keepCopiesLonger } from '@/shared/offline/copies';
import { cacheMutationSnapshot } from '@/shared/offline/offline-cache';

import { emitRecordChanged } from '../acara';
import { PATROL_TYPES } from '../lanes';
import { createsRecord, IS_STATUS_MOVE, isStatusMove, MAY_BE_APPLIED, RETRY_TIME, type MutationQueueRow } from '../row';
import { getLastPatrolRow } from './patroli';

export interface MutationInput {
  /** The resource and the action, such as "temuan.create". */
  type: string;
  resourceType: string;
  resourceId: string;
  payload: unknown;
  /** The record, or the changed part of it, as screens show it until the server has answered. */
  optimisticSnapshot?: unknown;
  /** Only of edits: the fields that the author has changed, each with the value that he saw before. */
  seen?: object;
  /** Only of edits: the other fields of the form, which are sent too as long as they can't be old. */
  rest?: object;
  /** Only of creates: the form's draft, so that a refused report can be opened again. */
  draft?: object;
  /** Epoch milliseconds. Without it, now. */
  clientActionAt?: number;
}

let kick: (() => void) | null = null;

/** Registers the function that wakes the worker whenever a row becomes due. */
export function _setKickFn(fn: (() => void) | null): void {
  kick = fn;
}

/** Lets the worker look again, because a row that was held back may go. */
export const wakeOutbox = (): void => kick?.();

/** Returns the signed-in user's id, and throws when there is none. */
export function requireUserId(): string {
  const userId = useAuth.getState().user?.id;
  if (!userId) throw new Error('enqueueMutation: user belum login');
  return userId;
}

const teksJson = (value: unknown) => JSON.stringify(value ?? null);
const teksAda = (value: unknown) => (value === null || value === undefined ? null : teksJson(value));

/** A new id that sorts behind the given one, even if the clock was set back and the app started anew in between. */
function idSetelah(sebelumnya: string | undefined): string {
  const id = uuidv7();
  if (!sebelumnya || id > sebelumnya) return id;
  const msecs = parseInt(sebelumnya.replace('-', '').slice(0, 12), 16);
  return uuidv7({ msecs: msecs + 1 });
}

type RowOrder = Pick<MutationQueueRow, 'id' | 'created_at'>;

// A record's rows are stored in their order. The "+" keeps SQLite from using that column's index, which would be slower.
const LAST_OF_RECORD = `
  SELECT id, created_at FROM mutation_queue
  WHERE +user_id = ? AND resource_id = ? ORDER BY rowid DESC LIMIT 1`;

/** Finds the last row of the change's lane, which the new row has to follow. */
function lastOfLane(
  tx: Statements,
  userId: string,
  { resourceType, resourceId }: MutationInput,
): Promise<RowOrder | null> {
  if (PATROL_TYPES.includes(resourceType)) return getLastPatrolRow(userId, tx);
  return tx.first<RowOrder>(LAST_OF_RECORD, [userId, resourceId]);
}

/**
 * Whoever moves a record on has seen what became of his earlier moves. The refused ones would go on telling him that he came too
 * late, and should submit it again.
 */
const DELETE_REFUSED_MOVES = `
  DELETE FROM mutation_queue
  WHERE +user_id = ? AND resource_id = ? AND ${IS_STATUS_MOVE} AND +status = 'failed_permanent'`;

/**
 * Adds a change within a transaction. A new record gets its offline copies, and those of any other are kept longer. Returns the
 * change's id, which goes to `afterMutationStored` after the commit. A caller that awaits anything first passes the user that it began with.
 */
export async function insertMutation(
  tx: Statements,
  input: MutationInput,
  userId: string = requireUserId(),
): Promise<string> {
  const now = Date.now();
  const terakhir = await lastOfLane(tx, userId, input);
  const snapshot = teksAda(input.optimisticSnapshot);
  const row = {
    id: idSetelah(terakhir?.id),
    user_id: userId,
    type: input.type,
    resource_type: input.resourceType,
    resource_id: input.resourceId,
    payload: teksJson(input.payload),
    client_action_at: input.clientActionAt ?? now,
    status: 'pending',
    optimistic_applied: snapshot === null ? 0 : 1,
    optimistic_snapshot: snapshot,
    seen: teksAda(input.seen),
    rest: teksAda(input.rest),
    draft: teksAda(input.draft),
    // A clock that was set back must not put a change before the one that it builds on.
    created_at: Math.max(now, terakhir?.created_at ?? now),
    updated_at: now,
  } satisfies Partial<MutationQueueRow>;
  if (isStatusMove(input.type)) await tx.run(DELETE_REFUSED_MOVES, [userId, input.resourceId]);
  await insertRow(tx, 'mutation_queue', row);
  const { type, resourceType: kind, resourceId, optimisticSnapshot: data } = input;
  if (createsRecord(type)) await cacheMutationSnapshot(tx, userId, { kind, resourceId, data });
  else await keepCopiesLonger(tx, kind, resourceId);
  return row.id;
}

/** Makes a committed change last, tells the screens of it and wakes the worker. Never fails. */
export async function afterMutationStored(id: string): Promise<void> {
  // The form's draft, which is removed after this, lies in a database that is always written at once.
  await flushDatabase();
  try {
    const row = await getDb().first<Pick<MutationQueueRow, 'type' | 'resource_type' | 'resource_id'>>(
      'SELECT type, resource_type, resource_id FROM mutation_queue WHERE id = ?',
      [id],
    );
    if (row) {
      const { type, resource_type: resourceType, resource_id: resourceId } = row;
      log.info('mutation enqueued', { id, type, resourceId });
      emitRecordChanged({ resourceType, resourceId, where: 'outbox' });
    }
  } catch (err) {
    log.warn('[mutation-queue] perubahan tersimpan, tetapi barisnya tidak terbaca', { id, err: failureText(err) });
  }
  kick?.();
}

/** Stores a change for the server. Returns its id. */
export async function enqueueMutation(input: MutationInput): Promise<string> {
  const userId = requireUserId();
  const id = await getDb().transaction((tx) => insertMutation(tx, input, userId));
  await afterMutationStored(id);
  return id;
}

/**
 * SQL condition for a row that the server certainly hasn't applied. After a delivery without an answer it may have: it
 * would then ignore new content under the same id as a repeat, and would never learn that the row was removed.
 */
const NOT_APPLIED = `status = 'pending' AND NOT ${MAY_BE_APPLIED}`;

/** Replaces a waiting row's content. Returns false when the server may have it already; the caller then queues an edit. */
export async function updatePendingPayload(
  id: string,
  payload: unknown,
  snapshot?: unknown,
  db: Statements = getDb(),
): Promise<boolean> {
  const { changes } = await db.run(
    `UPDATE mutation_queue SET payload = ?, optimistic_snapshot = ?, next_retry_at = ${RETRY_TIME}, updated_at = ?
     WHERE id = ? AND ${NOT_APPLIED}`,
    [teksJson(payload), teksAda(snapshot), Date.now(), Date.now(), id],
  );
  if (changes === 0) return false;
  log.info('mutation payload replaced', { id });
  kick?.();
  return true;
}

/** Withdraws a waiting row. Returns false when the server may have it already; the caller then queues the opposite change. */
export async function removeIfPending(id: string, db: Statements = getDb()): Promise<boolean> {
  const { changes } = await db.run(`DELETE FROM mutation_queue WHERE id = ? AND ${NOT_APPLIED}`, [id]);
  return changes > 0;
}

/** @public The app itself doesn't call it. */
export async function removeMutation(id: string): Promise<void> {
  await getDb().run('DELETE FROM mutation_queue WHERE id = ?', [id]);
}

/** Deletes all changes of a record, or only those of one user, and returns their number. */
export async function purgeMutationsForResource(
  resourceType: string,
  resourceId: string,
  { db = getDb(), userId }: { db?: Statements; userId?: string } = {},
): Promise<number> {
  const { changes: removed } = await db.run(
    'DELETE FROM mutation_queue WHERE resource_type = ? AND resource_id = ? AND user_id = COALESCE(?, user_id)',
    [resourceType, resourceId, userId ?? null],
  );
  if (removed > 0) log.info('outbox rows purged', { resourceType, resourceId, removed });
  return removed;
}

/**
 * Lets a row go again at once, with fresh counters. One that the server may have applied keeps that mark. Its `later` changes
 * return in the same statement, so that they are dropped again if it is refused again.
 */
export async function retryNow(id: string, later: readonly string[] = [], db: Statements = getDb()): Promise<void> {
  await db.run(
    `UPDATE mutation_queue
     SET status = 'pending', attempts = 0, conflict_attempts = 0, next_retry_at = NULL, last_error = NULL,
         error_category = CASE WHEN ${MAY_BE_APPLIED} THEN 'transient' END,
         updated_at = ?
     WHERE id ${IN_JSON_LIST}`,
    [Date.now(), JSON.stringify([id, ...later])],
  );
  kick?.();
}
