import { usePolledValue } from '@/shared/network/polled-value';
import { sidikBaris } from '@/shared/util/pembanding';

import { getMutationsOfRecord } from './queue/baca';
import type { MutationQueueRow } from './row';

const NONE: MutationQueueRow[] = [];
const sidik = (rows: MutationQueueRow[]) => sidikBaris(rows, ['id', 'status', 'attempts', 'next_retry_at']);

/** The changes of one record, the oldest first. Keeps its identity while nothing changes. */
export function useMutationsForResource(
  resourceType: string,
  resourceId: string | null | undefined,
  intervalMs = 1000,
): MutationQueueRow[] {
  const key = resourceId ? `${resourceType}:${resourceId}` : '';
  return usePolledValue(
    {
      key,
      initial: NONE,
      read: () => getMutationsOfRecord(resourceType, resourceId ?? ''),
      equal: (a, b) => sidik(a) === sidik(b),
    },
    intervalMs,
    { maxIntervalMs: Math.max(8 * intervalMs, 10_000), resetKey: key },
  );
}
