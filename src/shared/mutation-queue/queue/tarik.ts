import type { Statements } from '@/platform/database/types';
import { undoInCopies } from '@/shared/offline/copies';
import { takeCopies } from '@/shared/offline/offline-cache';
import type { WithPhotos } from '@/shared/offline/pinned-photos';
import { parseJson } from '@/shared/util/json';

import { createsRecord, GIVEN_UP, type MutationQueueRow } from '../row';
import { removeMutations } from './rekaman';

type Later = Pick<MutationQueueRow, 'id' | 'optimistic_snapshot'>;

/** Whether the server has answered the record since the change was given up. Then its copy doesn't hold the change. */
async function copyIsNewer(tx: Statements, row: MutationQueueRow): Promise<boolean> {
  if (!GIVEN_UP.includes(row.status)) return false;
  const sql = 'SELECT 1 FROM offline_downloads WHERE kind = ? AND resource_id = ? AND pinned_at > ?';
  return (await tx.first(sql, [row.resource_type, row.resource_id, row.updated_at])) !== null;
}

/**
 * Takes changes of one record back, the oldest first: their rows go, and its offline copies become what they would be without
 * them. Where that isn't known, the copies go too. Returns the rows of those, for `deletePhotos` after the commit.
 */
export async function takeBack(tx: Statements, rows: readonly MutationQueueRow[]): Promise<WithPhotos[]> {
  const [first] = rows;
  if (!first) return [];
  const ids = rows.map(({ id }) => id);
  const { user_id, resource_type, resource_id, created_at, id } = first;
  const after = await tx.all<Later>(
    `SELECT id, optimistic_snapshot FROM mutation_queue
     WHERE user_id = ? AND resource_type = ? AND resource_id = ? AND (created_at, id) > (?, ?)
     ORDER BY created_at, id`,
    [user_id, resource_type, resource_id, created_at, id],
  );
  const later = after
    .filter((row) => !ids.includes(row.id))
    .map((row) => ({ id: row.id, snapshot: parseJson(row.optimistic_snapshot ?? 'null') }));
  const isUndone =
    first.optimistic_snapshot === null ||
    (await copyIsNewer(tx, first)) ||
    (!createsRecord(first.type) && (await undoInCopies(tx, id, later)));
  await removeMutations(tx, ids);
  return isUndone ? [] : takeCopies(tx, resource_type, resource_id);
}
