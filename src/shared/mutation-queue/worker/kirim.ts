import { apiClient } from '@/shared/api/client';
import { revalidateSessionNow } from '@/shared/auth/revalidation';
import type { SessionUser } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { failureMessage, log } from '@/shared/monitoring/log';
import { SECOND_MS } from '@/shared/util/durasi';
import { isPlainObject, parseJson } from '@/shared/util/json';

import { emitVerdicts } from '../acara';
import { ChangeCameTooLate } from '../change-rules';
import { outboxFollowers } from '../followers';
import { failureColumns, transientDelay } from '../jenjang';
import { growBatches, terapkanHasilBatch, type DeliveryResult } from '../queue/hasil';
import { BATCH_SIZE, tandaiInFlight } from '../queue/kiriman';
import { menurutRekamanKini } from '../rekaman-kini';
import { createsRecord, GIVEN_UP, isEditType, ON_ITS_WAY, type MutationQueueRow } from '../row';
import { menyebutUnitLama, tanpaUnit } from '../unit-lama';
import { judgeFailedRequest } from './halving';
import { judgeBatch, type Verdict } from './jawaban';
import { settleConflict } from './konflik';

export const BATCH_TIMEOUT_MS = 45_000;

/** Delivers rows of one user. Returns whether the next batch may follow at once. `asked`: see `settleConflict`. */
export async function processBatch(chosen: readonly MutationQueueRow[], asked = new Set<string>()): Promise<boolean> {
  const rows = await siapkan(await tandaiInFlight(chosen.map(({ id }) => id)));
  if (rows.length === 0) return true;
  if (!ownerIsSignedIn(rows)) {
    await tulisHasil(rows.map((row) => ({ row, status: 'pending' })));
    return false;
  }

  let body: unknown;
  const { user } = useAuth.getState();
  const sentAt = performance.now();
  try {
    // Nothing may be awaited between the check above and this call, because the request takes the token of this moment.
    body = await postBatch(rows);
  } catch (failure) {
    const tooLate = performance.now() - sentAt >= BATCH_TIMEOUT_MS;
    // After such a wait the tick ends in any case, so that it doesn't go on for hours with a server that never answers.
    return (await noteFailedRequest(rows, failure, { tooLate })) && !tooLate;
  }
  return noteAnswer(judgeBatch(rows, body), { asked, user });
}

/** Returns the rows as they are sent now. One that needs to know its record, and can't, waits alone as without a network. */
async function siapkan(taken: readonly MutationQueueRow[]): Promise<MutationQueueRow[]> {
  const rows: MutationQueueRow[] = [];
  for (const row of taken) {
    try {
      rows.push(await menurutRekamanKini(row));
    } catch (failure) {
      if (failure instanceof ChangeCameTooLate) {
        const { message, content } = failure;
        await settle([{ row, status: 'failed_permanent', error: { category: 'conflict', message }, content }]);
        continue;
      }
      const error = { message: failureMessage(failure), retryAfterMs: transientDelay(row.attempts), wholeBatch: true };
      await tulisHasil([{ row, status: 'pending', error }]);
    }
  }
  return rows;
}

function ownerIsSignedIn(rows: readonly MutationQueueRow[]): boolean {
  const { user, sesiServer } = useAuth.getState();
  return sesiServer && rows.every((row) => row.user_id === user?.id);
}

/**
 * An edit that goes together with its record's create names no version: the server has none yet. After a lost answer it may
 * have the record, and somebody may have changed that since.
 */
function payloadOf(row: MutationQueueRow, batch: readonly MutationQueueRow[]): unknown {
  const payload = parseJson(row.payload) ?? null;
  const isOfNewRecord = batch.some(
    ({ resource_id, type, error_category }) =>
      resource_id === row.resource_id && createsRecord(type) && error_category !== 'transient',
  );
  if (!isEditType(row.type) || !isPlainObject(payload)) return payload;
  const sent = menyebutUnitLama(row, useAuth.getState().user) ? tanpaUnit(payload) : payload;
  return isOfNewRecord ? { ...sent, updatedAt: undefined } : sent;
}

async function postBatch(rows: readonly MutationQueueRow[]): Promise<unknown> {
  const mutations = rows.map((row) => ({
    id: row.id,
    type: row.type,
    resourceType: row.resource_type,
    resourceId: row.resource_id,
    payload: payloadOf(row, rows),
    clientActionAt: row.client_action_at,
    attempts: row.attempts,
  }));
  const { data } = await apiClient.post('/api/mutations/batch', { mutations }, { timeoutMs: BATCH_TIMEOUT_MS });
  return data;
}

async function noteFailedRequest(...request: Parameters<typeof judgeFailedRequest>): Promise<boolean> {
  const [rows] = request;
  const results = judgeFailedRequest(...request);
  log.warn('mutation batch failed', { count: rows.length, category: results[0]?.error?.category });
  await tulisHasil(results);
  // A row that is known to fail alone says nothing about the server. If it ended the tick, it would end every run in the
  // background before any other row had its turn.
  return results.length === 1 && results.every(({ row, suspicion }) => row.blame !== null && suspicion);
}

interface Sent {
  /** See `settleConflict`. */
  asked: Set<string>;
  /** The user as the phone knew them when the batch went. */
  user: SessionUser | null;
}

async function noteAnswer(answers: readonly Verdict[], { asked, user }: Sent): Promise<boolean> {
  const verdicts: Verdict[] = [];
  for (const answer of answers) {
    const verdict = await settleConflict(await againAfterMove(answer, user), asked);
    verdicts.push(await storeChildIds(verdict));
  }
  await settle(verdicts);
  const limited = answers.find(({ row }) => row.batch_limit !== null);
  if (limited) await growBatches(limited.row.user_id, BATCH_SIZE);
  return !verdicts.some(isDueAgainAtOnce);
}

/** Writes what became of the rows, and tells the photos and the screens that wait for it. */
async function settle(verdicts: readonly Verdict[]): Promise<void> {
  await tulisHasil(verdicts);
  await releaseFollowers(verdicts);
  emitVerdicts(verdicts);
}

/**
 * The phone may hear of its user's new unit only after it has sent an edit that names the old one. Such an edit goes again, without
 * the units.
 */
async function againAfterMove(verdict: Verdict, sentBy: SessionUser | null): Promise<Verdict> {
  const { row, error } = verdict;
  if (error?.category !== 'rbac' || !isEditType(row.type) || menyebutUnitLama(row, sentBy)) return verdict;
  await revalidateSessionNow();
  return menyebutUnitLama(row, useAuth.getState().user) ? { row, status: 'pending' } : verdict;
}

/**
 * Tells the photos of a record's parts the server's ids, before the row counts as delivered. If that fails, the row goes once
 * more and the server repeats its answer; otherwise those photos would wait for ever.
 */
async function storeChildIds(verdict: Verdict): Promise<Verdict> {
  const { row, childIds } = verdict;
  if (!childIds) return verdict;
  try {
    await outboxFollowers()?.resolveChildIds(row.resource_id, childIds);
    return verdict;
  } catch (err) {
    log.warn('resolve parent child id gagal', { resourceId: row.resource_id, err });
    return { row, status: 'pending', error: { category: 'transient', message: 'resolve parent child id gagal' } };
  }
}

/** Writes results and never fails. A row whose result can't be written stays in flight, and goes again later. */
async function tulisHasil(results: readonly DeliveryResult[]): Promise<void> {
  try {
    await terapkanHasilBatch(results);
  } catch (err) {
    log.warn('tulis hasil batch gagal, ulang per baris', { err });
    const ditolak = ({ status }: DeliveryResult) => GIVEN_UP.includes(status);
    // The refused rows come last, so that none of them drops a later one that the server has accepted.
    for (const result of results.filter((satu) => !ditolak(satu))) await tulisSatu(result);
    // Behind one that can't be written, the others stay in flight too. They may have been refused only because of it: a
    // patrol whose start goes again must take its results along.
    for (const result of results.filter(ditolak)) if (!(await tulisSatu(result))) return;
  }
}

async function tulisSatu(result: DeliveryResult): Promise<boolean> {
  try {
    await terapkanHasilBatch([result]);
    return true;
  } catch (err) {
    log.warn('tulis hasil mutasi gagal', { id: result.row.id, err });
    return false;
  }
}

/** Otherwise a photo would go only at its next try, which in the background may be a quarter of an hour away. */
async function releaseFollowers(verdicts: readonly Verdict[]): Promise<void> {
  const answered = verdicts.filter(({ status }) => !ON_ITS_WAY.includes(status)).map(({ row }) => row.resource_id);
  await outboxFollowers()
    ?.release(answered)
    .catch((err: unknown) => log.warn('foto laporan tidak bisa dilepas', { err }));
}

/** Such a row waits for the next tick, or the same tick would send it again and again. One with new content goes at once. */
function isDueAgainAtOnce({ row, status, error, content }: Verdict): boolean {
  if (status !== 'pending' || !error || content) return false;
  const now = Date.now();
  return (failureColumns(row, error).next_retry_at ?? now) < now + SECOND_MS;
}
