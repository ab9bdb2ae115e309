import { v7 as uuidv7 } from 'uuid';

import type { Statements } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { insertRow, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { cacheMutationSnapshot } from '@/shared/offline/offline-cache';
import { parseJson } from '@/shared/util/json';

import { emitRecordChanged } from '../acara';
import { PATROL_TYPES } from '../lanes';
import { RETRY_TIME, type MutationQueueRow } from '../row';

export interface MutationInput {
  /** The resource and the action, such as "temuan.create". */
  type: string;
  resourceType: string;
  resourceId: string;
  payload: unknown;
  /** The record, or the changed part of it, as screens show it until the server has answered. */
  optimisticSnapshot?: unknown;
  /** Epoch milliseconds. Without it, now. */
  clientActionAt?: number;
}

interface Pemilik {
  resourceType: string;
  resourceId: string;
  userId: string;
}

let kick: (() => void) | null = null;

/** The worker's, called whenever a row may go. */
export function _setKickFn(fn: (() => void) | null): void {
  kick = fn;
}

/** Throws when nobody is signed in. */
export function requireUserId(): string {
  const userId = useAuth.getState().user?.id;
  if (!userId) throw new Error('enqueueMutation: user belum login');
  return userId;
}

const teksJson = (value: unknown) => JSON.stringify(value ?? null);
const teksSnapshot = (value: unknown) => (value === null || value === undefined ? null : teksJson(value));

/** A new id that sorts behind the given one, even if the clock was set back and the app started anew in between. */
function idSetelah(sebelumnya: string | undefined): string {
  const id = uuidv7();
  if (!sebelumnya || id > sebelumnya) return id;
  const msecs = parseInt(sebelumnya.replace('-', '').slice(0, 12), 16);
  return uuidv7({ msecs: msecs + 1 });
}

type RowOrder = Pick<MutationQueueRow, 'id' | 'created_at'>;

// A lane's rows are stored in their order, so both read from the end: thousands of patrol results may be waiting.
// A "+" keeps SQLite from using that column's index, which would be the slower one.
const LAST_OF_PATROLS = `
  SELECT id, created_at FROM mutation_queue
  WHERE user_id = ? AND +resource_type IN ${sqlList(PATROL_TYPES)} ORDER BY rowid DESC LIMIT 1`;
const LAST_OF_RECORD = `
  SELECT id, created_at FROM mutation_queue
  WHERE +user_id = ? AND resource_id = ? ORDER BY rowid DESC LIMIT 1`;

/** Finds the last row of the change's lane, which the new row has to follow. */
function lastOfLane(tx: Statements, userId: string, { resourceType, resourceId }: MutationInput) {
  if (PATROL_TYPES.includes(resourceType)) return tx.first<RowOrder>(LAST_OF_PATROLS, [userId]);
  return tx.first<RowOrder>(LAST_OF_RECORD, [userId, resourceId]);
}

/**
 * Adds a change within a transaction, so that it is stored together with what belongs to it. Returns its id; after the
 * commit, that one is for `afterMutationStored`. Who has to wait before the transaction asks for the user before that.
 */
export async function insertMutation(
  tx: Statements,
  input: MutationInput,
  userId: string = requireUserId(),
): Promise<string> {
  const now = Date.now();
  const terakhir = await lastOfLane(tx, userId, input);
  const snapshot = teksSnapshot(input.optimisticSnapshot);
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
    // A clock that was set back must not put a change before the one that it builds on.
    created_at: Math.max(now, terakhir?.created_at ?? now),
    updated_at: now,
  } satisfies Partial<MutationQueueRow>;
  await insertRow(tx, 'mutation_queue', row);
  return row.id;
}

/** Once a change is stored for good: shows it in the copies of its record and wakes the worker. Never fails. */
export async function afterMutationStored(id: string): Promise<void> {
  const gagalSalin = (err: unknown) => log.warn('[mutation-queue] gagal cache snapshot', { id, err });
  try {
    const row = await getDb().first<Pick<MutationQueueRow, 'type' | 'optimistic_snapshot'> & Pemilik>(
      `SELECT type, resource_type AS resourceType, resource_id AS resourceId, user_id AS userId, optimistic_snapshot
       FROM mutation_queue WHERE id = ?`,
      [id],
    );
    if (row) {
      const { optimistic_snapshot: teks, ...milik } = row;
      log.info('mutation enqueued', { id, type: row.type, resourceId: row.resourceId, optimistic: teks !== null });
      // Begun before this function returns: whoever then reads the copy finds the change in it.
      if (teks !== null) cacheMutationSnapshot({ ...milik, snapshot: parseJson(teks) }).catch(gagalSalin);
      emitRecordChanged({ resourceType: row.resourceType, resourceId: row.resourceId, where: 'outbox' });
    }
  } catch (err) {
    gagalSalin(err);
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
 * After a delivery without an answer, the server may hold the change. It would take a new content under the same id for a
 * repeat of the old one and drop it, and wouldn't hear of a removal.
 */
const BELUM_SAMPAI = "status = 'pending' AND error_category IS NOT 'transient'";

/** False when the server may have got the row already: then a further change is due. */
export async function updatePendingPayload(
  id: string,
  payload: unknown,
  snapshot?: unknown,
  db: Statements = getDb(),
): Promise<boolean> {
  const { changes } = await db.run(
    `UPDATE mutation_queue SET payload = ?, optimistic_snapshot = ?, next_retry_at = ${RETRY_TIME}, updated_at = ?
     WHERE id = ? AND ${BELUM_SAMPAI}`,
    [teksJson(payload), teksSnapshot(snapshot), Date.now(), Date.now(), id],
  );
  if (changes === 0) return false;
  log.info('mutation payload replaced', { id });
  kick?.();
  return true;
}

/** False when the server may have got the row already: then a change that undoes it is due. */
export async function removeIfPending(id: string): Promise<boolean> {
  const { changes } = await getDb().run(`DELETE FROM mutation_queue WHERE id = ? AND ${BELUM_SAMPAI}`, [id]);
  return changes > 0;
}

export async function removeMutation(id: string): Promise<void> {
  await getDb().run('DELETE FROM mutation_queue WHERE id = ?', [id]);
}

/** Returns how many rows of the record there were. */
export async function purgeMutationsForResource(resourceType: string, resourceId: string): Promise<number> {
  const { changes: removed } = await getDb().run(
    'DELETE FROM mutation_queue WHERE resource_type = ? AND resource_id = ?',
    [resourceType, resourceId],
  );
  if (removed > 0) log.info('outbox rows purged', { resourceType, resourceId, removed });
  return removed;
}

/** What the server may hold already stays marked as such. */
export async function retryNow(id: string): Promise<void> {
  await getDb().run(
    `UPDATE mutation_queue
     SET status = 'pending', attempts = 0, conflict_attempts = 0, next_retry_at = NULL, last_error = NULL,
         error_category = CASE
           WHEN error_category = 'transient' OR status IN ('in_flight', 'sync_scheduled', 'dropped') THEN 'transient'
         END,
         updated_at = ?
     WHERE id = ?`,
    [Date.now(), id],
  );
  kick?.();
}
