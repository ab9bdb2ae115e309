import { JENJANG_KONFLIK_MS } from './jenjang';
import { createsRecord, UNSETTLED, type MutationQueueRow } from './row';

/** The columns that decide which rows go next. */
export type LaneRow = Pick<
  MutationQueueRow,
  | 'id'
  | 'type'
  | 'resource_id'
  | 'resource_type'
  | 'status'
  | 'next_retry_at'
  | 'created_at'
  | 'put_off'
  | 'batch_limit'
>;

/** All patrols of a person and all their results go in one lane. */
export const PATROL_TYPES: readonly string[] = ['inspeksi_rutin', 'inspeksi_rutin_hasil'];

type Ordered = Pick<MutationQueueRow, 'id' | 'created_at'>;

export function compareQueueOrder(a: Ordered, b: Ordered): number {
  if (a.created_at !== b.created_at) return a.created_at - b.created_at;
  if (a.id === b.id) return 0;
  return a.id < b.id ? -1 : 1;
}

/** Names a row's lane. The rows of one lane must reach the server in their order. */
export function kunciUrutan(row: Pick<MutationQueueRow, 'resource_id' | 'resource_type'>): string {
  return PATROL_TYPES.includes(row.resource_type) ? 'jalur:inspeksi_rutin' : row.resource_id;
}

/**
 * Whether a row may join a batch that may hold earlier rows of its lane. The server goes on with a batch after it has put
 * one change off, so a row may follow another only if it can't be applied without it, or doesn't depend on it.
 */
function mayFollow(batch: readonly LaneRow[], row: LaneRow): boolean {
  const ofLane = batch.filter((other) => kunciUrutan(other) === kunciUrutan(row));
  // Ending or changing a patrol session concerns all that was recorded in it.
  if (row.resource_type === 'inspeksi_rutin' && !createsRecord(row.type)) return ofLane.length === 0;
  const [first, ...further] = ofLane.filter((other) => other.resource_id === row.resource_id);
  return !first || (createsRecord(first.type) && further.length === 0);
}

/** Whether the batch, with this row added, is still small enough for every row in it. */
function hasRoom(batch: readonly LaneRow[], row: LaneRow): boolean {
  return [...batch, row].every(({ batch_limit }) => batch_limit === null || batch.length < batch_limit);
}

/** The rows to deliver now, in order. A row that is unsettled and left out holds back every later row of its lane. */
export function selectEligibleBatch<Row extends LaneRow>(rows: readonly Row[], now: number, limit: number): Row[] {
  const batch: Row[] = [];
  const heldLanes = new Set<string>();
  for (const row of [...rows].sort(compareQueueOrder)) {
    if (batch.length >= limit) break;
    const lane = kunciUrutan(row);
    if (heldLanes.has(lane) || !UNSETTLED.includes(row.status)) continue;

    const isDue = row.status === 'pending' && (row.next_retry_at === null || row.next_retry_at <= now);
    const goes = isDue && hasRoom(batch, row) && mayFollow(batch, row);
    if (goes) batch.push(row);
    // What the server has put off once it may put off again, and then the later rows would overtake it.
    if (!goes || row.put_off === 1) heldLanes.add(lane);
  }
  return batch;
}

/** Decides whether a row in conflict goes again, is given up, or needs a retry time. Null while it waits for that time. */
export function putuskanKonflik(
  row: Pick<MutationQueueRow, 'next_retry_at' | 'conflict_attempts'>,
  now: number,
  maxAttempts: number = JENJANG_KONFLIK_MS.length,
): 'pending' | 'failed_permanent' | 'jadwalkan' | null {
  if (row.next_retry_at === null) return row.conflict_attempts >= maxAttempts ? 'failed_permanent' : 'jadwalkan';
  return row.next_retry_at <= now ? 'pending' : null;
}

/** Picks the changes that come after a failed change of the same record, whatever their lane. */
export function cascadeDropIds(
  rows: readonly (Ordered & Pick<MutationQueueRow, 'resource_id'>)[],
  failed: Ordered & Pick<MutationQueueRow, 'resource_id'>,
): string[] {
  return rows
    .filter((row) => row.resource_id === failed.resource_id && compareQueueOrder(row, failed) > 0)
    .sort(compareQueueOrder)
    .map(({ id }) => id);
}
