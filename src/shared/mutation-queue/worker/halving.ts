import { HttpError } from '@/shared/api/http';

import { classifyRequestFailure } from '../galat';
import { transientDelay, type DeliveryFailure } from '../jenjang';
import type { DeliveryResult } from '../queue/hasil';
import type { MutationQueueRow } from '../row';

const WAIT_WHILE_HALVING_MS = 1000;

/**
 * Decides what becomes of the rows of a request that failed as a whole. None of them is given up.
 *
 * One row can be the reason, such as one that is too large or that crashes the server. To find it, a batch that fails for
 * the second time is halved until that row goes alone and the others get through. `growBatches` is the way back. A batch
 * that ran out of time is halved in the same way, because on a thin line only a smaller one arrives.
 */
export function judgeFailedRequest(
  rows: readonly MutationQueueRow[],
  failure: unknown,
  { tooLate = false } = {},
): DeliveryResult[] {
  const { category } = classifyRequestFailure(failure);
  const status = (failure instanceof HttpError && failure.status) || 0;
  const error: DeliveryFailure = {
    category,
    message: failure instanceof Error ? failure.message : 'batch request failed',
    wholeBatch: true,
    // A server may crash, or find the session ended, after it has applied the first rows.
    mayBeApplied: status >= 500 || status === 401,
  };

  const rowMayBeReason = tooLate || status === 500 || (category !== 'transient' && status !== 401);
  if (!rowMayBeReason) return rows.map((row) => ({ row, status: 'pending', error }));
  return rows.length === 1 ? [failedAlone(rows[0]!, error)] : failedTogether(rows, error);
}

function failedTogether(rows: readonly MutationQueueRow[], error: DeliveryFailure): DeliveryResult[] {
  const failedBefore = rows.some(({ batch_limit }) => batch_limit !== null);
  const batch_limit = failedBefore ? Math.ceil(rows.length / 2) : rows.length;
  // Most of these rows are innocent, so none of them waits long.
  const waits = failedBefore || error.category === 'transient';
  const shortWait = { ...error, retryAfterMs: waits ? WAIT_WHILE_HALVING_MS : undefined, uncounted: failedBefore };
  return rows.map((row) => ({
    row,
    status: 'pending',
    error: shortWait,
    suspicion: { batch_limit, blame: row.blame },
  }));
}

function failedAlone(row: MutationQueueRow, error: DeliveryFailure): DeliveryResult {
  const blame = row.blame === null || row.blame === 'suspected' ? 'suspected' : 'confirmed';
  // From its second failure on it climbs the ladder, also when its category has none.
  const retryAfterMs = row.batch_limit === null ? undefined : transientDelay(row.attempts);
  return { row, status: 'pending', error: { ...error, retryAfterMs }, suspicion: { batch_limit: 1, blame } };
}
