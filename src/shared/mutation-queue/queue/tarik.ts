import type { Statements } from '@/platform/database/types';
import { sqlList } from '@/shared/db/sql';
import { markRead, noteServerRecord, undoInCopies } from '@/shared/offline/copies';
import { takeCopies } from '@/shared/offline/offline-cache';
import type { WithPhotos } from '@/shared/offline/pinned-photos';
import { parseJson } from '@/shared/util/json';

import { createsRecord, GIVEN_UP, NOT_YET_REPLICATED, UNSETTLED, type MutationQueueRow } from '../row';
import { getMutation } from './baca';
import { removeMutations } from './rekaman';

/** Whether the server has answered the record since the change was given up. Then its copy doesn't hold the change. */
async function copyIsNewer(tx: Statements, row: MutationQueueRow): Promise<boolean> {
  if (!GIVEN_UP.includes(row.status)) return false;
  const sql = 'SELECT 1 FROM offline_downloads WHERE kind = ? AND resource_id = ? AND pinned_at > ?';
  return (await tx.first(sql, [row.resource_type, row.resource_id, row.updated_at])) !== null;
}

/** What the user's later changes of the record show. Those that were given up show nothing any more. */
async function laterSnapshots(tx: Statements, row: MutationQueueRow, statuses = NOT_YET_REPLICATED) {
  const { user_id, resource_type, resource_id, created_at, id } = row;
  const later = await tx.all<Pick<MutationQueueRow, 'id' | 'optimistic_snapshot'>>(
    `SELECT id, optimistic_snapshot FROM mutation_queue
     WHERE user_id = ? AND resource_type = ? AND resource_id = ? AND (created_at, id) > (?, ?)
       AND +status IN ${sqlList(statuses)}
     ORDER BY created_at, id`,
    [user_id, resource_type, resource_id, created_at, id],
  );
  return later.map((one) => ({ id: one.id, snapshot: parseJson(one.optimistic_snapshot ?? 'null') }));
}

/** A record as the server gave it, and when it was asked for it. */
export interface AnsweredRecord {
  data: unknown;
  askedAt: number;
}

/**
 * Takes a change that was given up out of the record's offline copies. They become the server's record if it was just read,
 * and otherwise what they were before the change, with the later changes that still wait.
 */
export async function leaveCopies(tx: Statements, row: MutationQueueRow, record?: AnsweredRecord): Promise<void> {
  const { id, resource_type: kind, resource_id: resourceId } = row;
  if (record) await noteServerRecord(tx, [{ id, snapshot: {} }], { kind, resourceId, record: record.data });
  await undoInCopies(tx, id, await laterSnapshots(tx, row, record ? UNSETTLED : undefined));
  if (record) await markRead(tx, kind, resourceId, record.askedAt);
}

/**
 * Takes changes of one record back, the oldest first: their rows go, and its offline copies become what they would be without
 * them. Where that isn't known, the copies go too. Returns the rows of those, for `deletePhotos` after the commit.
 */
export async function takeBack(tx: Statements, rows: readonly MutationQueueRow[]): Promise<WithPhotos[]> {
  const [first] = rows;
  if (!first) return [];
  const ids = rows.map(({ id }) => id);
  const later = (await laterSnapshots(tx, first)).filter(({ id }) => !ids.includes(id));
  const isUndone =
    first.optimistic_snapshot === null ||
    (await copyIsNewer(tx, first)) ||
    (!createsRecord(first.type) && (await undoInCopies(tx, first.id, later)));
  await removeMutations(tx, ids);
  return isUndone ? [] : takeCopies(tx, first.resource_type, first.resource_id);
}

/** The same for changes that are named by their ids. One that is gone by now is left out. */
export async function takeBackIds(tx: Statements, ids: readonly string[]): Promise<WithPhotos[]> {
  const rows = await Promise.all(ids.map((id) => getMutation(id, tx)));
  return takeBack(
    tx,
    rows.filter((row) => row !== null),
  );
}

/**
 * Takes an edit back that was folded into an earlier one, whose row is given as it was before. That row waits again, because the
 * server may have refused only what the edit added. One that was dropped stays so: it would go ahead of the refused change that
 * it depends on.
 */
export async function unfold(tx: Statements, before: MutationQueueRow): Promise<void> {
  const { id, payload, optimistic_snapshot, seen, rest, attempts, conflict_attempts } = before;
  await tx.run('UPDATE mutation_queue SET payload = ?, optimistic_snapshot = ?, seen = ?, rest = ? WHERE id = ?', [
    payload,
    optimistic_snapshot,
    seen,
    rest,
    id,
  ]);
  const { changes } = await tx.run(
    `UPDATE mutation_queue
     SET status = 'pending', attempts = ?, conflict_attempts = ?, next_retry_at = NULL, last_error = NULL,
         error_category = NULL, updated_at = ?
     WHERE id = ? AND status <> 'dropped'`,
    [attempts, conflict_attempts, Date.now(), id],
  );
  const shown = { id, snapshot: parseJson(optimistic_snapshot ?? 'null') };
  if (changes > 0) await undoInCopies(tx, id, [shown, ...(await laterSnapshots(tx, before))]);
}
