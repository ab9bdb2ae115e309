import { useAuth } from '@/shared/auth/store';
import { inChunks, placeholders, sqlList } from '@/shared/db/sql';
import { getDb, renewIndexes } from '@/shared/db/sqlite';

import { outboxFollowers } from '../followers';
import { selectEligibleBatch, type LaneRow } from '../lanes';
import { createsRecord, isStatusMove, RETRY_TIME, UNSETTLED, type MutationQueueRow } from '../row';
import { isHeldByForm } from './di-form';

/** The most rows that the server takes in one request. */
export const BATCH_SIZE = 20;

/** The signed-in user's next rows to deliver, in order. */
export async function fetchDuePending(limit = BATCH_SIZE): Promise<MutationQueueRow[]> {
  const userId = useAuth.getState().user?.id;
  if (!userId) return [];
  // Thousands may wait. A lane's rows are stored in their order, so the oldest are enough if they fill the batch.
  for (let jumlah = 200; ; jumlah *= 4) {
    const rows = await bacaMenunggu(userId, jumlah);
    const batch = selectEligibleBatch(rows, Date.now(), limit);
    if (batch.length === limit || rows.length < jumlah) return bacaUrut(batch.map(({ id }) => id));
  }
}

/** Whether a row may not go yet: its new record is open in a form, or something of its record is being sent. */
function harusMenunggu({ type, resource_id }: LaneRow): boolean | undefined {
  if (createsRecord(type)) return isHeldByForm(resource_id);
  return !isStatusMove(type) && outboxFollowers()?.isSending(resource_id);
}

async function bacaMenunggu(userId: string, jumlah: number): Promise<LaneRow[]> {
  const rows = await getDb().all<LaneRow>(
    `SELECT id, type, resource_id, resource_type, status, created_at, put_off, batch_limit, ${RETRY_TIME} AS next_retry_at
     FROM mutation_queue WHERE user_id = ? AND status IN ${sqlList(UNSETTLED)}
     ORDER BY rowid LIMIT ?`,
    [Date.now(), userId, jumlah],
  );
  return rows.map((row) => (harusMenunggu(row) ? { ...row, next_retry_at: Infinity } : row));
}

async function bacaUrut(ids: readonly string[]): Promise<MutationQueueRow[]> {
  const rows: MutationQueueRow[] = [];
  for (const bagian of inChunks(ids)) {
    const sql = `SELECT * FROM mutation_queue WHERE id IN (${placeholders(bagian)})`;
    rows.push(...(await getDb().all<MutationQueueRow>(sql, bagian)));
  }
  if (rows.length < ids.length) await renewIndexes('mutation_queue');
  return urutkan(rows, ids);
}

function urutkan(rows: readonly MutationQueueRow[], ids: readonly string[]): MutationQueueRow[] {
  const menurutId = new Map(rows.map((row) => [row.id, row]));
  return ids.flatMap((id) => menurutId.get(id) ?? []);
}

/** Lets every change go now that only waits because its request had no answer. What the server has put off itself goes on waiting. */
export async function endWaits(): Promise<void> {
  await getDb().run(
    `UPDATE mutation_queue SET attempts = 0, next_retry_at = NULL
     WHERE status = 'pending' AND next_retry_at IS NOT NULL AND put_off = 0`,
  );
}

/**
 * Takes rows for delivery. Returns those that are still pending, read anew, because a row may have been changed or removed
 * since it was chosen. The "+" makes SQLite search by id and not by status, which thousands of rows may share.
 */
export async function tandaiInFlight(ids: readonly string[]): Promise<MutationQueueRow[]> {
  const diambil: MutationQueueRow[] = [];
  for (const bagian of inChunks(ids)) {
    const rows = await getDb().all<MutationQueueRow>(
      `UPDATE mutation_queue SET status = 'in_flight', next_retry_at = NULL, updated_at = ?
       WHERE id IN (${placeholders(bagian)}) AND +status = 'pending' RETURNING *`,
      [Date.now(), ...bagian],
    );
    diambil.push(...rows);
  }
  return urutkan(diambil, ids);
}
