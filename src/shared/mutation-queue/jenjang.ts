import { ERROR_CATEGORIES, type ErrorCategory } from '@/shared/schemas/galat-server';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';

import type { MutationQueueRow } from './row';

/** By the number of conflicts before. A row that meets a further one is given up. */
export const JENJANG_KONFLIK_MS: readonly number[] = [15 * MINUTE_MS, HOUR_MS, 6 * HOUR_MS, DAY_MS];

const JENJANG_SEMENTARA_MS: readonly number[] = [1000, 5000, 15_000, 30_000, 60_000, 300_000, 600_000];
const JEDA_KATEGORI_ASING_MS = 30_000;

/** How long a row waits that failed as often before. */
export function transientDelay(attempts: number): number {
  return JENJANG_SEMENTARA_MS[Math.min(attempts, JENJANG_SEMENTARA_MS.length - 1)]!;
}

const dikenal = (category: string | undefined): category is ErrorCategory =>
  ERROR_CATEGORIES.some((satu) => satu === category);

/** When a row goes again that failed `count` times before. Null: no time of its own. */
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
  /** The server's own wish, before any ladder. */
  retryAfterMs?: number;
  /** The request was refused as a whole, which says nothing about the single row. */
  seluruhBatch?: boolean;
}

type Kegagalan = Pick<
  MutationQueueRow,
  'attempts' | 'last_error' | 'error_category' | 'next_retry_at' | 'conflict_attempts'
>;

function pesanGagal({ message, category, raw }: DeliveryFailure): string {
  if (typeof message === 'string') return message;
  return category ? `[${category}] ${JSON.stringify(raw ?? {}).slice(0, 200)}` : 'unknown';
}

/** What a failure leaves in a row, by what the row was when it was sent. */
export function failureColumns(
  row: Pick<MutationQueueRow, 'attempts' | 'conflict_attempts' | 'error_category'>,
  error: DeliveryFailure,
): Kegagalan {
  const { category, retryAfterMs, seluruhBatch } = error;
  const konflik = category === 'conflict';
  const sebelumnya = konflik ? row.conflict_attempts : row.attempts;
  // An earlier delivery may have been applied without an answer. Only an answer for this very row settles that.
  const masihRagu = seluruhBatch && row.error_category === 'transient';
  return {
    attempts: row.attempts + 1,
    last_error: pesanGagal(error),
    error_category: masihRagu ? row.error_category : (category ?? null),
    next_retry_at:
      typeof retryAfterMs === 'number' ? Date.now() + retryAfterMs : computeNextRetry(category, sebelumnya),
    conflict_attempts: row.conflict_attempts + (konflik ? 1 : 0),
  };
}
