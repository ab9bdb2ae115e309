import { useCallback, useState } from 'react';

import { getDb } from '@/shared/db/sqlite';
import { samaDangkal, sidikBaris } from '@/shared/sync/pembanding';
import { usePolling } from '@/shared/sync/polling';

import { bacaMutasi, countPending, enqueueMutation, type MutationInput } from './queue';
import type { MutationQueueRow, MutationStatus } from './row';

interface EnqueueState {
  isPending: boolean;
  error: unknown;
  lastId: string | null;
}

/** `mutate` also rejects with what it keeps in `error`. */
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

/** Without changes, the outbox is read less and less often. One that can't be read counts as unchanged. */
function usePollOutbox(baca: () => Promise<boolean>, intervalMs: number, kunci?: string): void {
  usePolling(() => baca().catch(() => false), intervalMs, {
    enabled: kunci !== '',
    maxIntervalMs: Math.max(8 * intervalMs, 10_000),
    resetKey: kunci,
  });
}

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

/** Null until it is known. */
export function useMutationStatus(queueId: string | null | undefined, intervalMs = 500): MutationStatusRecord | null {
  const id = queueId ?? '';
  const [read, setRead] = useState<{ id: string; record: MutationStatusRecord } | null>(null);
  const known = read?.id === id ? read.record : null;

  usePollOutbox(
    async () => {
      const record = keadaan(await bacaMutasi(id));
      if (known && samaDangkal(known, record)) return false;
      setRead({ id, record });
      return true;
    },
    intervalMs,
    id,
  );
  return known;
}

/** How many changes of the signed-in user aren't settled. */
export function usePendingMutationsCount(intervalMs = 1000): number {
  const [count, setCount] = useState(0);
  usePollOutbox(async () => {
    const now = await countPending();
    setCount(now);
    return now !== count;
  }, intervalMs);
  return count;
}

const NONE: MutationQueueRow[] = [];

/** The changes of one record, the oldest first. Keeps its identity while nothing changes. */
export function useMutationsForResource(
  resourceType: string,
  resourceId: string | null | undefined,
  intervalMs = 1000,
): MutationQueueRow[] {
  const kunci = resourceId ? `${resourceType}:${resourceId}` : '';
  const [read, setRead] = useState({ kunci: '', sidik: '', rows: NONE });

  usePollOutbox(
    async () => {
      const rows = await getDb().all<MutationQueueRow>(
        'SELECT * FROM mutation_queue WHERE resource_type = ? AND resource_id = ? ORDER BY created_at, id',
        [resourceType, resourceId ?? ''],
      );
      const sidik = sidikBaris(rows, ['id', 'status', 'attempts', 'next_retry_at']);
      if (read.kunci === kunci && read.sidik === sidik) return false;
      setRead({ kunci, sidik, rows });
      return true;
    },
    intervalMs,
    kunci,
  );
  return read.kunci === kunci ? read.rows : NONE;
}
