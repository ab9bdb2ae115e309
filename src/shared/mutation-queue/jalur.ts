import { JENJANG_KONFLIK_MS } from './jenjang';
import type { MutationQueueRow } from './row';

/** What the order of delivery is decided by. */
export type LaneRow = Pick<
  MutationQueueRow,
  'id' | 'resource_id' | 'resource_type' | 'status' | 'next_retry_at' | 'created_at'
>;

/** All patrols of a person and all their results go in one lane. */
export const PATROL_TYPES: readonly string[] = ['inspeksi_rutin', 'inspeksi_rutin_hasil'];

type Urutan = Pick<MutationQueueRow, 'id' | 'created_at'>;

export function compareQueueOrder(a: Urutan, b: Urutan): number {
  if (a.created_at !== b.created_at) return a.created_at - b.created_at;
  if (a.id === b.id) return 0;
  return a.id < b.id ? -1 : 1;
}

/** Rows of one lane are delivered one after the other. */
export function kunciUrutan(row: Pick<MutationQueueRow, 'resource_id' | 'resource_type'>): string {
  return PATROL_TYPES.includes(row.resource_type) ? 'jalur:inspeksi_rutin' : row.resource_id;
}

/** The rows to deliver now, in order. None of them overtakes an earlier row of its lane that is still unsettled. */
export function selectEligibleBatch<Row extends LaneRow>(rows: readonly Row[], now: number, limit: number): Row[] {
  const batch: Row[] = [];
  const tertahan = new Set<string>();
  for (const row of [...rows].sort(compareQueueOrder)) {
    if (batch.length >= limit) break;
    const jalur = kunciUrutan(row);
    if (tertahan.has(jalur)) continue;
    switch (row.status) {
      case 'sync_scheduled':
      case 'failed_permanent':
      case 'dropped':
        break;
      case 'pending':
        if (row.next_retry_at === null || row.next_retry_at <= now) batch.push(row);
        else tertahan.add(jalur);
        break;
      case 'in_flight':
      case 'conflict':
      case 'suspect':
        tertahan.add(jalur);
        break;
      default:
        row.status satisfies never;
    }
  }
  return batch;
}

/** What becomes of a row in conflict: another try, its end, or a time for the next try. Null while it waits for that. */
export function putuskanKonflik(
  row: Pick<MutationQueueRow, 'next_retry_at' | 'conflict_attempts'>,
  now: number,
  maxAttempts: number = JENJANG_KONFLIK_MS.length,
): 'pending' | 'failed_permanent' | 'jadwalkan' | null {
  if (row.next_retry_at === null) return row.conflict_attempts >= maxAttempts ? 'failed_permanent' : 'jadwalkan';
  return row.next_retry_at <= now ? 'pending' : null;
}

/** The later changes of the record whose change failed for good. Here the lane plays no part. */
export function cascadeDropIds(
  rows: readonly (Urutan & Pick<MutationQueueRow, 'resource_id'>)[],
  gagal: Urutan & Pick<MutationQueueRow, 'resource_id'>,
): string[] {
  return rows
    .filter((row) => row.resource_id === gagal.resource_id && compareQueueOrder(row, gagal) > 0)
    .sort(compareQueueOrder)
    .map(({ id }) => id);
}
