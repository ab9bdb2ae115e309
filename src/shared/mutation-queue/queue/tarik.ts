import type { Statements } from '@/platform/database/types';
import { takeCopies } from '@/shared/offline/offline-cache';
import type { WithPhotos } from '@/shared/offline/pinned-photos';

import { createsRecord, GIVEN_UP, type MutationQueueRow } from '../row';
import { removeMutations } from './rekaman';

/**
 * Takes changes of one record back, the oldest first. With a create go the offline copies that it has made. Those of a refused one
 * are gone already, and any that are there came from the server. Returns their rows, for `deletePhotos` after the commit.
 */
export async function takeBack(tx: Statements, rows: readonly MutationQueueRow[]): Promise<WithPhotos[]> {
  await removeMutations(
    tx,
    rows.map(({ id }) => id),
  );
  const create = rows.find(({ type, status }) => createsRecord(type) && !GIVEN_UP.includes(status));
  return create ? takeCopies(tx, create.resource_type, create.resource_id) : [];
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
  await tx.run(
    `UPDATE mutation_queue
     SET status = 'pending', attempts = ?, conflict_attempts = ?, next_retry_at = NULL, last_error = NULL,
         error_category = NULL, updated_at = ?
     WHERE id = ? AND status <> 'dropped'`,
    [attempts, conflict_attempts, Date.now(), id],
  );
}
