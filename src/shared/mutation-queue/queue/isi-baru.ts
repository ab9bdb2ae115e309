import type { Statements } from '@/platform/database/types';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';
import { same } from '@/shared/versi/bentrok';
import { only } from '@/shared/versi/medan';
import { isDaftarBaris } from '@/shared/versi/rincian';

import { changedBy, seenBy } from '../isian';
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
 * Lets the later edits of a record forget the values of one that was refused or thrown away, and returns them. Their forms showed them, so
 * only what was changed there still goes. They also name the version that this one named: with a newer version, the server would take a
 * change over what somebody else has written, and what its author has never seen.
 */
export function ageLaterEdits(tx: Statements, edit: MutationQueueRow) {
  const { updatedAt } = objekAtauKosong(parseJson(edit.payload));
  return tx.all<Pick<MutationQueueRow, 'id' | 'seen'>>(
    `UPDATE mutation_queue
     SET rest = IIF(rest IS NULL, NULL, ?), payload = json_patch(payload, ?)
     WHERE resource_id = ? AND +user_id = ? AND type LIKE '%' || ? AND NOT ${MAY_BE_APPLIED} AND (created_at, id) >= (?, ?)
     RETURNING id, seen`,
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

/**
 * The same for an edit that the server has refused, with what its row has noted of the record then. What the edit was to replace and is
 * still there counts as seen by the later ones: what their forms showed instead would pass for changed by somebody else. Lists stay as they
 * are: they are compared row by row, and few people correct the same row twice.
 */
export async function forgetRefused(tx: Statements, edit: MutationQueueRow, content: NewContent = {}): Promise<void> {
  const [before, made] = [seenBy(edit) ?? {}, changedBy(edit)];
  const now = seenBy({ seen: content.seen ?? null }) ?? {};
  const isKept = (name: string) => name in now && !isDaftarBaris(name) && same(before[name], now[name]);
  const kept = only(before, Object.keys(before).filter(isKept));
  for (const later of await ageLaterEdits(tx, edit)) {
    const seen = seenBy(later) ?? {};
    const shown = Object.keys(kept).filter((name) => name in seen && same(seen[name], made[name]));
    if (shown.length > 0) await writeContent(tx, later.id, { seen: JSON.stringify({ ...seen, ...only(kept, shown) }) });
  }
}
