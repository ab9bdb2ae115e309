import type { Statements } from '@/platform/database/types';
import { isPlainObject, parseJson } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';

import { changedBy, fieldsOf, only, withFields } from '../isian';
import { tanpaRincianDibuang } from '../rincian-rekan';
import { EDIT_TYPE_SUFFIX, MAY_BE_APPLIED, type MutationQueueRow } from '../row';

/** What a row sends from now on, after its record was read. */
export type NewContent = Partial<Pick<MutationQueueRow, 'payload' | 'seen' | 'optimistic_snapshot'>>;

export async function writeContent(tx: Statements, id: string, content: NewContent): Promise<void> {
  const { payload = null, seen = null, optimistic_snapshot = null } = content;
  await tx.run(
    `UPDATE mutation_queue
     SET payload = COALESCE(?, payload), seen = COALESCE(?, seen), optimistic_snapshot = COALESCE(?, optimistic_snapshot)
     WHERE id = ?`,
    [payload, seen, optimistic_snapshot, id],
  );
}

/**
 * Lets the later edits of a record name the version that a refused one named. Their forms showed the refused values, and may
 * name a newer version: the server would then take these values from them, over what somebody else has written.
 */
export async function ageLaterEdits(tx: Statements, refused: MutationQueueRow): Promise<void> {
  const payload = parseJson(refused.payload);
  const version = isPlainObject(payload) ? payload.updatedAt : undefined;
  if (typeof version !== 'string') return;
  await tx.run(
    `UPDATE mutation_queue SET payload = json_set(payload, '$.updatedAt', ?)
     WHERE resource_id = ? AND +user_id = ? AND type LIKE '%' || ? AND +status = 'pending' AND NOT ${MAY_BE_APPLIED}
       AND (created_at, id) > (?, ?)`,
    [version, refused.resource_id, refused.user_id, EDIT_TYPE_SUFFIX, refused.created_at, refused.id],
  );
}

/**
 * Takes the values of an edit that its author throws away out of his later ones. Their forms showed them, and so they send them
 * too, although he has changed other fields there.
 */
export async function forgetInLaterEdits(tx: Statements, thrownAway: MutationQueueRow): Promise<void> {
  const later = await tx.all<MutationQueueRow>(
    `SELECT * FROM mutation_queue
     WHERE resource_id = ? AND +user_id = ? AND type LIKE '%' || ? AND NOT ${MAY_BE_APPLIED} AND (created_at, id) > (?, ?)`,
    [thrownAway.resource_id, thrownAway.user_id, EDIT_TYPE_SUFFIX, thrownAway.created_at, thrownAway.id],
  );
  const forgotten = Object.keys(changedBy(thrownAway));
  for (const one of later) {
    const row = { ...one, ...tanpaRincianDibuang(one, thrownAway) };
    const payload = objekAtauKosong(parseJson(row.payload));
    const fields = fieldsOf(row.type, payload);
    const own = Object.keys(changedBy(row));
    const kept = Object.keys(fields).filter((name) => own.includes(name) || !forgotten.includes(name));
    await writeContent(tx, row.id, {
      ...only({ ...row }, ['seen', 'optimistic_snapshot']),
      payload: JSON.stringify(withFields(row.type, payload, only(fields, kept))),
    });
  }
}
