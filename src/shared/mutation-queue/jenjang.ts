import { ERROR_CATEGORIES, type ErrorCategory } from '@/shared/schemas/galat-server';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';

import type { MutationQueueRow } from './row';

/** The waits after a row's first to fourth conflict. At the fifth it is given up. */
export const JENJANG_KONFLIK_MS: readonly number[] = [15 * MINUTE_MS, HOUR_MS, 6 * HOUR_MS, DAY_MS];

/** How the last error of a row begins that was given up after its last conflict. */
export const CONFLICT_GIVEN_UP = 'Konflik dengan server tidak selesai otomatis: ';

const JENJANG_SEMENTARA_MS: readonly number[] = [1000, 5000, 15_000, 30_000, 60_000, 300_000];
const TERLAMA_MS = 600_000;
const JEDA_KATEGORI_ASING_MS = 30_000;

/** The wait after a passing failure, by the number of failures before it. A flipped bit may have made that number negative. */
export function transientDelay(attempts: number): number {
  return JENJANG_SEMENTARA_MS[attempts] ?? TERLAMA_MS;
}

const dikenal = (category: string | undefined): category is ErrorCategory =>
  ERROR_CATEGORIES.some((satu) => satu === category);

/** The retry time of a row that had failed `count` times before. Null when its category has no wait. */
export function computeNextRetry(category: string | undefined, count: number): number | null {
  const now = Date.now();
  if (!dikenal(category)) return now + JEDA_KATEGORI_ASING_MS;
  switch (category) {
    case 'transient':
      return now + transientDelay(count);
    case 'conflict': {
      const jeda = JENJANG_KONFLIK_MS[count];
      return jeda === undefined ? null : now + jeda;
    }
    case 'validation':
    case 'rbac':
    case 'business_rule':
    case 'schema_drift':
    case 'deleted_record':
      return null;
    default:
      return category satisfies never;
  }
}

/** Why a delivery failed. */
export interface DeliveryFailure {
  category?: string;
  message?: string;
  /** What the server said instead of a message. */
  raw?: unknown;
  /** Takes the place of the ladder's wait. More than a day is no wait that anybody can mean. */
  retryAfterMs?: number;
  /** The request failed as a whole, so the server has said nothing about this row. */
  wholeBatch?: boolean;
  /** The server may have applied the change although the request failed. */
  mayBeApplied?: boolean;
  /** The row only shared its batch with a bad one, so this try doesn't move it up its ladder. */
  uncounted?: boolean;
}

type Counters = 'attempts' | 'conflict_attempts' | 'error_category';

function failureMessage({ message, category, raw }: DeliveryFailure): string {
  if (typeof message === 'string') return message;
  return category ? `[${category}] ${JSON.stringify(raw ?? {}).slice(0, 200)}` : 'unknown';
}

/** Computes the columns that a failure writes, from the row as it was sent. */
export function failureColumns(
  row: Pick<MutationQueueRow, Counters>,
  error: DeliveryFailure,
): Pick<MutationQueueRow, Counters | 'last_error' | 'next_retry_at'> {
  const { category, retryAfterMs, wholeBatch, mayBeApplied, uncounted } = error;
  const isConflict = category === 'conflict';
  const failuresBefore = isConflict ? row.conflict_attempts : row.attempts;
  const step = uncounted ? 0 : 1;
  // An earlier delivery may have been applied without an answer. Only an answer for this very row settles that.
  const inDoubt = mayBeApplied || (wholeBatch && row.error_category === 'transient');
  return {
    attempts: row.attempts + step,
    last_error: failureMessage(error),
    error_category: inDoubt ? 'transient' : (category ?? null),
    next_retry_at:
      typeof retryAfterMs === 'number'
        ? Date.now() + Math.min(retryAfterMs, DAY_MS)
        : computeNextRetry(category, failuresBefore),
    conflict_attempts: row.conflict_attempts + (isConflict ? step : 0),
  };
}
