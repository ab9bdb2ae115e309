import type { SqlValue, Statements } from '@/platform/database/types';
import { inChunks, placeholders } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { cacheIfMissing, changeCopies, keepRecord, takeCopies, type UbahSalinan } from '@/shared/offline/offline-cache';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong } from '@/shared/util/nilai';
import { withSeenVersion } from '@/shared/versi/seen-version';

import { rulesOf } from '../change-rules';
import { failureColumns, type DeliveryFailure } from '../jenjang';
import { cascadeDropIds, compareQueueOrder, kunciUrutan } from '../lanes';
import {
  ACCEPTED,
  createsRecord,
  GIVEN_UP,
  isEditType,
  isStatusMove,
  MAY_BE_APPLIED,
  RETRY_TIME,
  type MutationQueueRow,
  type MutationStatus,
} from '../row';
import { getMutation } from './baca';
import { forgetRefused, writeContent, type NewContent } from './isi-baru';

/** Which of a record's later changes make no sense once one of its changes is given up. */
export type Cascade = 'all' | 'status moves';

/** After an edit's last conflict, its report must not be submitted with the old data. Later edits may still succeed. */
export const cascadeOfConflict = (type: string): Cascade | undefined => (isEditType(type) ? 'status moves' : undefined);

/** A record as the server gave it, and when it was asked for it. */
interface AnsweredRecord {
  data: unknown;
  askedAt: number;
}

/** What became of a delivered row. */
export interface DeliveryResult {
  /** The row as it was taken for delivery. */
  row: MutationQueueRow;
  status: MutationStatus;
  error?: DeliveryFailure;
  /** Set when the server failed the whole request and this row may be the reason. */
  suspicion?: Pick<MutationQueueRow, 'batch_limit' | 'blame'>;
  cascade?: Cascade;
  content?: NewContent;
  /** The server's record, if it was read for this row. */
  record?: AnsweredRecord;
}

/**
 * Writes the results of a batch, lets the offline copies follow what was accepted, and drops the changes that depend on a failed
 * one. It is one transaction, so a kill can't leave a refused edit whose submit still goes. Rows that were reset or removed on
 * their way are left alone.
 */
export async function terapkanHasilBatch(delivered: readonly DeliveryResult[]): Promise<void> {
  if (delivered.length === 0) return;
  // The transaction waits for nothing but the database.
  const copyChanges = await Promise.all(delivered.map(copyChangeOf));
  const changeOf = new Map(delivered.map(({ row }, at) => [row.id, copyChanges[at]]));
  await getDb().transaction(async (tx) => {
    const results = await sendEarlyOnesAgain(tx, delivered);
    const failures = results.filter(({ error }) => error);
    const others = results.filter(({ error }) => !error);
    const written = [...(await writeStatuses(tx, others)), ...(await writeFailures(tx, failures))];
    for (const { row, status, cascade, content, record } of results) {
      if (!written.includes(row.id)) continue;
      if (content) await writeContent(tx, row.id, content);
      if (GIVEN_UP.includes(status)) await giveUp(tx, row, { cascade, record, content });
      else if (status === ACCEPTED) await noteInCopies(tx, row, changeOf.get(row.id));
    }
  });
}

/**
 * What an accepted change without a snapshot makes of its record's copies. No failure in there keeps the server's answer from being
 * noted.
 */
async function copyChangeOf({ row, status }: DeliveryResult): Promise<UbahSalinan | null> {
  const { id, type, optimistic_snapshot } = row;
  if (status !== ACCEPTED || optimistic_snapshot || createsRecord(type)) return null;
  const failed = (err: unknown) => {
    log.warn('salinan tidak bisa mengikuti perubahan', { id, type, err: failureText(err) });
    return null;
  };
  const change = await rulesOf(type)
    .then(({ inCopies }) => inCopies?.(row) ?? null)
    .catch(failed);
  if (!change) return null;
  return (copy) => {
    try {
      return change(copy);
    } catch (err) {
      return failed(err);
    }
  };
}

/**
 * Lets the offline copies of a record follow a change that the server has accepted. Those of a new one were made when it was queued,
 * and are gone if it was refused since.
 */
async function noteInCopies(tx: Statements, row: MutationQueueRow, change?: UbahSalinan | null): Promise<void> {
  const { type, user_id, resource_type: kind, resource_id: resourceId, optimistic_snapshot } = row;
  const data = parseJson(optimistic_snapshot ?? 'null') as object | null;
  if (createsRecord(type)) return cacheIfMissing(tx, user_id, { kind, resourceId, data });
  const { updatedAt } = objekAtauKosong(parseJson(row.payload));
  const shown: UbahSalinan = (copy) => withSeenVersion(data, updatedAt, copy);
  await changeCopies(tx, Date.now(), [kind, resourceId, change ?? shown]);
}

/**
 * A change that was refused may only have come too early, when somebody has retried an earlier one of its lane while it was on
 * its way. It then goes again after that one: a patrol would otherwise be finished without this result.
 */
async function sendEarlyOnesAgain(tx: Statements, results: readonly DeliveryResult[]): Promise<DeliveryResult[]> {
  const refused = results.find(({ status }) => GIVEN_UP.includes(status));
  const waiting = refused
    ? await tx.all<Pick<MutationQueueRow, 'id' | 'resource_id' | 'resource_type' | 'created_at'>>(
        `SELECT id, resource_id, resource_type, created_at FROM mutation_queue WHERE user_id = ? AND status = 'pending'`,
        [refused.row.user_id],
      )
    : [];
  return results.map((result) => {
    const { row, status } = result;
    const isEarly = waiting.some(
      (other) => kunciUrutan(other) === kunciUrutan(row) && compareQueueOrder(other, row) < 0,
    );
    return isEarly && GIVEN_UP.includes(status) ? { row, status: 'pending' } : result;
  });
}

/** Returns the ids of the rows that it has written. */
async function writeStatuses(tx: Statements, results: readonly DeliveryResult[]): Promise<string[]> {
  const written: { id: string }[] = [];
  for (const status of new Set(results.map((result) => result.status))) {
    const all = results.filter((result) => result.status === status).map(({ row }) => row.id);
    for (const ids of inChunks(all)) {
      const changed = await tx.all<{ id: string }>(
        `UPDATE mutation_queue SET status = ?, updated_at = ?
         WHERE id IN (${placeholders(ids)}) AND +status = 'in_flight' RETURNING id`,
        [status, Date.now(), ...ids],
      );
      written.push(...changed);
    }
  }
  return written.map(({ id }) => id);
}

function failedRow({ row, status, error = {}, suspicion }: DeliveryResult): Record<string, SqlValue> {
  // A result for the row itself shows that it doesn't spoil its batch.
  const { put_off, batch_limit, blame } = error.wholeBatch
    ? { ...row, ...suspicion }
    : { put_off: 1, batch_limit: null, blame: null };
  return { id: row.id, status, put_off, batch_limit, blame, updated_at: Date.now(), ...failureColumns(row, error) };
}

/** The same for those with an error. */
async function writeFailures(tx: Statements, results: readonly DeliveryResult[]): Promise<string[]> {
  const written: { id: string }[] = [];
  for (const rows of inChunks(results.map(failedRow))) {
    const columns = Object.keys(rows[0]!);
    const assignments = columns.filter((name) => name !== 'id').map((name) => `${name} = result.${name}`);
    const changed = await tx.all<{ id: string }>(
      `WITH result (${columns.join()}) AS (VALUES ${rows.map(() => `(${placeholders(columns)})`).join()})
       UPDATE mutation_queue SET ${assignments.join()}
       FROM result WHERE mutation_queue.id = result.id AND mutation_queue.status = 'in_flight' RETURNING id`,
      rows.flatMap((row) => Object.values(row)),
    );
    written.push(...changed);
  }
  return written.map(({ id }) => id);
}

/** What has to follow in the transaction that gives a change up. */
export async function giveUp(
  tx: Statements,
  row: MutationQueueRow,
  { cascade, record, content }: Pick<DeliveryResult, 'cascade' | 'record' | 'content'>,
): Promise<void> {
  if (cascade) await dropLaterChanges(tx, row, cascade);
  await evictCacheForFailedCreate(tx, row);
  if (isEditType(row.type)) await forgetRefused(tx, row, content);
  const { user_id, resource_type: kind, resource_id: resourceId } = row;
  if (record) await keepRecord(tx, user_id, { kind, resourceId, data: record.data }, record.askedAt);
}

/**
 * Removes the offline copies of a record whose create was given up. Otherwise lists would go on showing it as one that waits.
 * The housekeeping clears away any photos of theirs.
 */
async function evictCacheForFailedCreate(
  tx: Statements,
  { type, resource_type, resource_id }: Pick<MutationQueueRow, 'type' | 'resource_type' | 'resource_id'>,
): Promise<void> {
  if (createsRecord(type)) await takeCopies(tx, resource_type, resource_id);
}

/** How the error of a row begins that the phone has dropped by itself, without asking the server. */
export const DROPPED_ON_PHONE = 'dibatalkan: ';

/** The error of a row that was dropped because an earlier change of this type was given up. */
export const droppedAfter = (type: string) => `${DROPPED_ON_PHONE}${type} gagal permanen`;

/** The type that `droppedAfter` made an error of. Null for any other error. */
export function typeDroppedAfter(error: string): string | null {
  const type = error.slice(DROPPED_ON_PHONE.length).split(' ')[0]!;
  return error === droppedAfter(type) ? type : null;
}

type FailedRow = Pick<MutationQueueRow, 'id' | 'user_id' | 'type' | 'resource_id' | 'created_at'>;

/**
 * Drops the owner's later changes of a record whose change was given up, whoever is signed in by now. Returns their ids.
 * A change that the server may have applied is left to the server's answer: dropped, it would be shown as cancelled although
 * it has arrived, and its photos would never follow.
 */
export async function dropLaterChanges(
  tx: Statements,
  failed: FailedRow,
  cascade: Cascade,
  message = droppedAfter(failed.type),
): Promise<string[]> {
  const rows = await tx.all<FailedRow>(
    `SELECT id, type, resource_id, created_at FROM mutation_queue
     WHERE resource_id = ? AND +user_id = ? AND NOT ${MAY_BE_APPLIED}`,
    [failed.resource_id, failed.user_id],
  );
  const dropped = cascadeDropIds(cascade === 'all' ? rows : rows.filter(({ type }) => isStatusMove(type)), failed);
  for (const ids of inChunks(dropped)) {
    await tx.run(
      `UPDATE mutation_queue
       SET status = 'dropped', attempts = attempts + 1, last_error = ?, error_category = 'deleted_record',
           next_retry_at = NULL, updated_at = ?
       WHERE id IN (${placeholders(ids)})`,
      [message, Date.now(), ...ids],
    );
  }
  if (dropped.length > 0) {
    log.warn('mutation lanjutan ikut dibatalkan', {
      failed: failed.id,
      resourceId: failed.resource_id,
      dropped: dropped.length,
    });
  }
  return dropped;
}

/**
 * Cancels all later changes of a record whose change failed for good, outside a delivery. Returns their ids.
 * @public The app itself doesn't call it.
 */
export function cascadeDropAfterPermanentFailure(failed: FailedRow, message: string): Promise<string[]> {
  return getDb().transaction((tx) => dropLaterChanges(tx, failed, 'all', message));
}

/**
 * Sets a row's status without checking its present one. With an error, it also counts a failure.
 * @public The app itself doesn't call it.
 */
export async function markStatus(id: string, status: MutationStatus, error?: DeliveryFailure): Promise<void> {
  const now = Date.now();
  await getDb().transaction(async (tx) => {
    const row = await getMutation(id, tx);
    if (!row) return;
    const columns = { status, updated_at: now, ...(error && failureColumns(row, error)) };
    const assignments = Object.keys(columns).map((name) => `${name} = ?`);
    const values = Object.values(columns);
    if (!error) {
      assignments.push(`next_retry_at = ${RETRY_TIME}`);
      values.push(now);
    }
    await tx.run(`UPDATE mutation_queue SET ${assignments.join()} WHERE id = ?`, [...values, id]);
    if (GIVEN_UP.includes(status)) await evictCacheForFailedCreate(tx, row);
  });
}

/**
 * After the server has answered a smaller batch: doubles the batch limits of the user's waiting rows, and lets those go at
 * once that were suspected only because they failed alone. The server may simply have been down.
 */
export async function growBatches(userId: string, largest: number): Promise<void> {
  const now = Date.now();
  await getDb().run(
    `UPDATE mutation_queue
     SET batch_limit = MIN(?, 2 * batch_limit), blame = CASE WHEN blame IS NOT NULL THEN 'pardoned' END,
         next_retry_at = CASE WHEN blame = 'suspected' THEN NULL ELSE ${RETRY_TIME} END, updated_at = ?
     WHERE user_id = ? AND status = 'pending' AND batch_limit IS NOT NULL AND blame IS NOT 'confirmed'`,
    [largest, now, now, userId],
  );
}
