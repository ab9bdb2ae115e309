import { useCallback, useState } from 'react';

import { usePolledValue } from '@/shared/network/polled-value';
import { samaDangkal, sidikBaris } from '@/shared/util/pembanding';

import { countPending, getMutation, getMutationsOfRecord } from './queue/baca';
import { enqueueMutation, type MutationInput } from './queue/enqueue';
import type { MutationQueueRow, MutationStatus } from './row';
import { useRecordChanges } from './use-record-changes';

interface EnqueueState {
  isPending: boolean;
  error: unknown;
  lastId: string | null;
}

/**
 * Queues changes and tells how that went. A failure is kept in `error`, and `mutate` also rejects with it.
 * @public The app itself doesn't call it.
 */
export function useEnqueueMutation() {
  const [state, setState] = useState<EnqueueState>({ isPending: false, error: null, lastId: null });
  const mutate = useCallback(async (input: MutationInput) => {
    setState({ isPending: true, error: null, lastId: null });
    try {
      const lastId = await enqueueMutation(input);
      setState({ isPending: false, error: null, lastId });
      return lastId;
    } catch (error) {
      setState({ isPending: false, error, lastId: null });
      throw error;
    }
  }, []);
  return { ...state, mutate };
}

/** Without changes, the outbox is read less and less often. */
const irama = (intervalMs: number, resetKey?: string) => ({
  maxIntervalMs: Math.max(8 * intervalMs, 10_000),
  resetKey,
});

export interface MutationStatusRecord {
  /** Null for a row that is gone. */
  status: MutationStatus | null;
  attempts: number;
  errorCategory: string | null;
  lastError: string | null;
  nextRetryAt: number | null;
  optimisticApplied: boolean;
}

const keadaan = (row: MutationQueueRow | null): MutationStatusRecord => ({
  status: row?.status ?? null,
  attempts: row?.attempts ?? 0,
  errorCategory: row?.error_category ?? null,
  lastError: row?.last_error ?? null,
  nextRetryAt: row?.next_retry_at ?? null,
  optimisticApplied: row?.optimistic_applied === 1,
});

/** Follows one row of the outbox. Null until it has been read. @public The app itself doesn't call it. */
export function useMutationStatus(queueId: string | null | undefined, intervalMs = 500): MutationStatusRecord | null {
  const id = queueId ?? '';
  return usePolledValue<MutationStatusRecord | null>(
    {
      key: id,
      initial: null,
      read: async () => keadaan(await getMutation(id)),
      equal: (a, b) => a !== null && b !== null && samaDangkal(a, b),
    },
    intervalMs,
    irama(intervalMs, id),
  );
}

/**
 * Counts the signed-in user's changes that aren't settled or were accepted in the last minutes.
 * @public The app itself doesn't call it.
 */
export function usePendingMutationsCount(intervalMs = 1000): number {
  return usePolledValue(
    { key: 'semua', initial: 0, read: () => countPending(), equal: Object.is },
    intervalMs,
    irama(intervalMs),
  );
}

const NONE: MutationQueueRow[] = [];
const sidik = (rows: MutationQueueRow[]) => sidikBaris(rows, ['id', 'status', 'attempts', 'next_retry_at']);

/** The changes of one record, the oldest first. Keeps its identity while nothing changes. */
export function useMutationsForResource(
  resourceType: string,
  resourceId: string | null | undefined,
  intervalMs = 1000,
): MutationQueueRow[] {
  const key = resourceId ? `${resourceType}:${resourceId}` : '';
  const changes = useRecordChanges(resourceId);
  return usePolledValue(
    {
      key,
      initial: NONE,
      read: () => getMutationsOfRecord(resourceType, resourceId ?? ''),
      equal: (a, b) => sidik(a) === sidik(b),
    },
    intervalMs,
    irama(intervalMs, `${key} ${changes}`),
  );
}
