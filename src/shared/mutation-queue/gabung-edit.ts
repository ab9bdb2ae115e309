import type { Statements } from '@/platform/database/types';
import { sqlList } from '@/shared/db/sql';
import { log } from '@/shared/monitoring/log';
import { keepCopiesLonger } from '@/shared/offline/copies';
import { mergeSnapshotChain, unwrapSnapshot } from '@/shared/offline/merge-pending';
import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';
import { objekAtauKosong, sebagaiTeks } from '@/shared/util/nilai';
import { toInstant } from '@/shared/util/wita';
import { gabungIsian, tampilkanGabungan } from '@/shared/versi/gabung-isian';
import { only } from '@/shared/versi/medan';

import { changedBy, fieldsOf, seenBy, withFields } from './isian';
import { retryNow, updatePendingPayload, type MutationInput } from './queue/enqueue';
import { writeContent } from './queue/isi-baru';
import { EDIT_TYPE_SUFFIX, isEditType, MAY_BE_APPLIED, mayBeApplied, UNSETTLED, type MutationQueueRow } from './row';

/** Whether an edit of this type can be folded into the row. A row that the server may have applied must stay as it is. */
export function canMergeInto(
  row: Pick<MutationQueueRow, 'status' | 'type' | 'error_category'> | null | undefined,
  type: string,
): boolean {
  return row?.status === 'pending' && row.type === type && !mayBeApplied(row);
}

function mergeChanges(lama: PlainObject, baru: PlainObject): PlainObject {
  const changes: PlainObject = { ...lama, ...baru };
  if (baru.mode === 'INDUK') {
    // A report that is now measured at the busbar keeps neither the readings per outgoing direction nor their total power.
    for (const nama of ['jurusan', 'kvaTotal']) if (!(nama in baru)) delete changes[nama];
  }
  for (const [nama, nilai] of Object.entries(baru)) {
    const sebelumnya = lama[nama];
    // The photos that either edit deletes are deleted.
    if (nama.endsWith('Hapus') && Array.isArray(sebelumnya) && Array.isArray(nilai)) {
      changes[nama] = [...new Set([...(sebelumnya as unknown[]), ...(nilai as unknown[])])];
    }
  }
  return changes;
}

/** Makes one edit with the changes of both. */
export function mergeEditPayload(lama: unknown, baru: unknown): unknown {
  if (!isPlainObject(baru) || !isPlainObject(lama)) return baru;
  const payload: PlainObject = { ...lama, ...baru };
  if (isPlainObject(lama.changes) && isPlainObject(baru.changes)) {
    payload.changes = mergeChanges(lama.changes, baru.changes);
  }
  if (isPlainObject(lama.children) && isPlainObject(baru.children)) {
    payload.children = { ...lama.children, ...baru.children };
  }
  // The older version and the values seen first stay. The newer ones would hide what somebody has changed in between.
  if (lama.updatedAt) payload.updatedAt = lama.updatedAt;
  return payload;
}

/** Within a transaction, adds changes to an edit that the server certainly hasn't applied. Any other stays as it is. */
export async function tambahPerubahan(tx: Statements, id: string, changes: PlainObject): Promise<void> {
  const row = await tx.first<Pick<MutationQueueRow, 'payload'>>(
    `SELECT payload FROM mutation_queue WHERE id = ? AND NOT ${MAY_BE_APPLIED}`,
    [id],
  );
  if (!row) return;
  await writeContent(tx, id, { payload: JSON.stringify(mergeEditPayload(parseJson(row.payload), { changes })) });
}

export function mergeEditSnapshot(lama: unknown, baru: unknown): unknown {
  const laporanLama = unwrapSnapshot(lama);
  const laporanBaru = unwrapSnapshot(baru);
  if (!laporanLama || !laporanBaru) return baru ?? lama ?? null;
  const hanyaBaruBersarang = laporanLama === lama && laporanBaru !== baru;
  if (hanyaBaruBersarang) return { ...(baru as PlainObject), laporan: { ...laporanLama, ...laporanBaru } };
  return mergeSnapshotChain([lama, baru]);
}

/** Lets the edits of a record that wait for the end of a conflict go at once, or the next one would wait behind them. */
async function endConflicts(tx: Statements, { resourceType, resourceId }: MutationInput, userId: string) {
  const rows = await tx.all<{ id: string }>(
    `SELECT id FROM mutation_queue
     WHERE resource_type = ? AND resource_id = ? AND user_id = ? AND +status = 'conflict' AND type LIKE '%' || ?`,
    [resourceType, resourceId, userId, EDIT_TYPE_SUFFIX],
  );
  for (const { id } of rows) await retryNow(id, [], tx);
}

/** Makes one edit of both, in which each list of rows has what either has changed there. */
function gabungkan(row: MutationQueueRow, input: MutationInput) {
  const { type, optimisticSnapshot } = input;
  const sebelumnya = {
    seen: seenBy(row) ?? {},
    mine: changedBy(row),
    snapshot: parseJson(row.optimistic_snapshot ?? 'null'),
  };
  const seen: PlainObject = { ...input.seen };
  const baru = objekAtauKosong(input.payload);
  const mine = fieldsOf(type, baru);
  const { joined } = gabungIsian({ seen, mine, now: sebelumnya.mine, snapshot: optimisticSnapshot });
  // Screens also show the rows of others that only the newer form has seen.
  const now = { ...seen, ...gabungIsian({ ...sebelumnya, now: seen }).joined };
  const tampil = gabungIsian({ seen, mine, now, snapshot: optimisticSnapshot }).joined;
  const snapshot = mergeEditSnapshot(sebelumnya.snapshot, optimisticSnapshot);
  return {
    payload: mergeEditPayload(
      withFields(type, objekAtauKosong(parseJson(row.payload)), sebelumnya.mine),
      withFields(type, baru, { ...mine, ...joined }),
    ),
    snapshot: tampilkanGabungan(snapshot, tampil, sebelumnya.snapshot),
  };
}

const versi = (payload: unknown) => toInstant(sebagaiTeks(objekAtauKosong(payload).updatedAt)).getTime();

/**
 * Within a transaction, folds an edit into the user's one that still waits. Returns that row as it was before; after the
 * commit, its id is for `afterMutationStored`. Null when the edit needs a row of its own.
 */
export async function mergePendingEdit(
  tx: Statements,
  input: MutationInput,
  userId: string,
): Promise<MutationQueueRow | null> {
  const { type, resourceType, resourceId } = input;
  if (!isEditType(type)) return null;
  // The last change that isn't settled: an edit must not get ahead of what was done before it.
  const row = await tx.first<MutationQueueRow>(
    `SELECT * FROM mutation_queue
     WHERE resource_type = ? AND resource_id = ? AND user_id = ?
       AND status IN ${sqlList(UNSETTLED)}
     ORDER BY created_at DESC, id DESC LIMIT 1`,
    [resourceType, resourceId, userId],
  );
  // What was seen in one of the two can't be told of the other.
  const isNotedAlike = Boolean(row?.seen) === Boolean(input.seen);
  // An edit names one version. With that of the waiting one, it would undo what others have written since this form was opened.
  const isOlder = row && versi(input.payload) < versi(parseJson(row.payload));
  if (!row || !canMergeInto(row, type) || !isNotedAlike || isOlder) {
    await endConflicts(tx, input, userId);
    return null;
  }

  const { payload, snapshot } = gabungkan(row, input);
  if (!(await updatePendingPayload(row.id, payload, snapshot, tx))) return null;
  if (input.seen) {
    // Neither form's rest has what the other one has changed.
    const rest = only({ ...input.rest }, Object.keys(objekAtauKosong(parseJson(row.rest ?? 'null'))));
    const seen = { ...input.seen, ...seenBy(row) };
    await writeContent(tx, row.id, { seen: JSON.stringify(seen), rest: JSON.stringify(rest) });
  }
  await keepCopiesLonger(tx, resourceType, resourceId);
  log.info('edit digabung ke baris outbox yang masih mengantre', { queueId: row.id, type, resourceId });
  return row;
}
