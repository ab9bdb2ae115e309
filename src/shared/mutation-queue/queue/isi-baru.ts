import type { Statements } from '@/platform/database/types';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';

import { EDIT_TYPE_SUFFIX, MAY_BE_APPLIED, type MutationQueueRow } from '../row';

/** What a row sends from now on, after its record was read. */
export type NewContent = Partial<Pick<MutationQueueRow, 'payload' | 'seen' | 'rest' | 'optimistic_snapshot'>>;

export async function writeContent(tx: Statements, id: string, content: NewContent): Promise<void> {
  const { payload = null, seen = null, rest = null, optimistic_snapshot = null } = content;
  await tx.run(
    `UPDATE mutation_queue
     SET payload = COALESCE(?, payload), seen = COALESCE(?, seen), rest = COALESCE(?, rest),
       optimistic_snapshot = COALESCE(?, optimistic_snapshot)
     WHERE id = ?`,
    [payload, seen, rest, optimistic_snapshot, id],
  );
}

/** The `rest` of an edit once it may be old. */
export const NO_REST = '{}';

/**
 * Lets the later edits of a record forget the values of one that was refused or thrown away. Their forms showed them, so only what
 * was changed there still goes. They also name the version that this one named: with a newer version, the server would take a
 * change over what somebody else has written, and what its author has never seen.
 */
export async function ageLaterEdits(tx: Statements, edit: MutationQueueRow): Promise<void> {
  const { updatedAt } = objekAtauKosong(parseJson(edit.payload));
  await tx.run(
    `UPDATE mutation_queue
     SET rest = IIF(rest IS NULL, NULL, ?), payload = json_patch(payload, ?)
     WHERE resource_id = ? AND +user_id = ? AND type LIKE '%' || ? AND NOT ${MAY_BE_APPLIED} AND (created_at, id) >= (?, ?)`,
    [
      NO_REST,
      JSON.stringify({ updatedAt }),
      edit.resource_id,
      edit.user_id,
      EDIT_TYPE_SUFFIX,
      edit.created_at,
      edit.id,
    ],
  );
}
