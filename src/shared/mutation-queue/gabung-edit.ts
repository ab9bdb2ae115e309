import type { Statements } from '@/platform/database/types';
import { sqlList } from '@/shared/db/sql';
import { log } from '@/shared/monitoring/log';
import { mergeSnapshotChain, unwrapSnapshot } from '@/shared/offline/merge-pending';
import { cacheMutationSnapshot } from '@/shared/offline/offline-cache';
import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';
import { teksAtauNull } from '@/shared/util/nilai';
import { toInstant } from '@/shared/util/wita';

import { retryNow, updatePendingPayload, type MutationInput } from './queue/enqueue';
import { isEditType, MAY_BE_APPLIED, UNSETTLED, type MutationQueueRow } from './row';

/** Whether an edit of this type can be folded into the row. A row that the server may have applied must stay as it is. */
export function canMergeInto(
  row: Pick<MutationQueueRow, 'status' | 'type' | 'error_category'> | null | undefined,
  type: string,
): boolean {
  return row?.status === 'pending' && row.type === type && row.error_category !== 'transient';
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
  return payload;
}

/** Within a transaction, adds changes to an edit that the server certainly hasn't applied. Any other stays as it is. */
export async function tambahPerubahan(tx: Statements, id: string, changes: PlainObject): Promise<void> {
  const row = await tx.first<Pick<MutationQueueRow, 'payload'>>(
    `SELECT payload FROM mutation_queue WHERE id = ? AND NOT ${MAY_BE_APPLIED}`,
    [id],
  );
  if (!row) return;
  const payload = mergeEditPayload(parseJson(row.payload), { changes });
  await tx.run('UPDATE mutation_queue SET payload = ? WHERE id = ?', [JSON.stringify(payload), id]);
}

export function mergeEditSnapshot(lama: unknown, baru: unknown): unknown {
  const laporanLama = unwrapSnapshot(lama);
  const laporanBaru = unwrapSnapshot(baru);
  if (!laporanLama || !laporanBaru) return baru ?? lama ?? null;
  const hanyaBaruBersarang = laporanLama === lama && laporanBaru !== baru;
  if (hanyaBaruBersarang) return { ...(baru as PlainObject), laporan: { ...laporanLama, ...laporanBaru } };
  return mergeSnapshotChain([lama, baru]);
}

const sebagaiWaktu = (versi: unknown) => toInstant(teksAtauNull(versi) ?? NaN).getTime();

/**
 * The payload of an edit that the server has refused because it named an old version, without that version. Null unless the
 * next edit began from a newer one: then its author has seen what the first one would have overwritten.
 */
function konflikTerjawab({ status, type, payload }: MutationQueueRow, baru: string, versi: unknown): unknown {
  const lama = parseJson(payload);
  if (status !== 'conflict' || type !== baru || !isPlainObject(lama)) return null;
  const { updatedAt, ...isi } = lama;
  return sebagaiWaktu(versi) > sebagaiWaktu(updatedAt) ? isi : null;
}

interface Penyunting {
  userId: string;
  /** The `updatedAt` of the record that the edit began from, as far as it is known. */
  versi?: unknown;
}

/**
 * Within a transaction, folds an edit into the user's one that still waits. Returns that row as it was before; after the
 * commit, its id is for `afterMutationStored`. Null when the edit needs a row of its own.
 */
export async function mergePendingEdit(
  tx: Statements,
  input: MutationInput,
  { userId, versi }: Penyunting,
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
  const terjawab = row && konflikTerjawab(row, type, versi);
  if (!row || !(terjawab || canMergeInto(row, type))) return null;

  if (terjawab) await retryNow(row.id, [], tx);
  const payload = mergeEditPayload(terjawab ?? parseJson(row.payload), input.payload);
  const snapshot = mergeEditSnapshot(parseJson(row.optimistic_snapshot ?? 'null'), input.optimisticSnapshot);
  if (!(await updatePendingPayload(row.id, payload, snapshot, tx))) return null;
  await cacheMutationSnapshot(tx, { mutationId: row.id, type, resourceType, resourceId, userId, snapshot });
  log.info('edit digabung ke baris outbox yang masih mengantre', { queueId: row.id, type, resourceId });
  return row;
}
