import type { SqlValue } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { inChunks, placeholders, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { removeCached } from '@/shared/offline/offline-cache';

import { cascadeDropIds, selectEligibleBatch, type LaneRow } from '../jalur';
import { failureColumns, type DeliveryFailure } from '../jenjang';
import { GIVEN_UP, TEMPO_ULANG, UNSETTLED, type MutationQueueRow, type MutationStatus } from '../row';
import { getMutation } from './baca';

/** The signed-in user's next rows to deliver, in order. */
export async function fetchDuePending(limit = 20): Promise<MutationQueueRow[]> {
  const userId = useAuth.getState().user?.id;
  if (!userId) return [];
  // Thousands may wait. A lane's rows are stored in their order, so the oldest are enough if they fill the batch.
  for (let jumlah = 200; ; jumlah *= 4) {
    const rows = await bacaMenunggu(userId, jumlah);
    const batch = selectEligibleBatch(rows, Date.now(), limit);
    if (batch.length === limit || rows.length < jumlah) return bacaUrut(batch.map(({ id }) => id));
  }
}

function bacaMenunggu(userId: string, jumlah: number): Promise<LaneRow[]> {
  return getDb().all<LaneRow>(
    `SELECT id, resource_id, resource_type, status, created_at, ${TEMPO_ULANG}
     FROM mutation_queue WHERE user_id = ? AND status IN ${sqlList(UNSETTLED)}
     ORDER BY rowid LIMIT ?`,
    [Date.now(), userId, jumlah],
  );
}

async function bacaUrut(ids: readonly string[]): Promise<MutationQueueRow[]> {
  const rows: MutationQueueRow[] = [];
  for (const bagian of inChunks(ids)) {
    const sql = `SELECT * FROM mutation_queue WHERE id IN (${placeholders(bagian)})`;
    rows.push(...(await getDb().all<MutationQueueRow>(sql, bagian)));
  }
  return urutkan(rows, ids);
}

function urutkan(rows: readonly MutationQueueRow[], ids: readonly string[]): MutationQueueRow[] {
  const menurutId = new Map(rows.map((row) => [row.id, row]));
  return ids.flatMap((id) => menurutId.get(id) ?? []);
}

/**
 * Takes rows for delivery. Returns those that still wait, as they are now: what was changed or removed since it was chosen
 * must not go out as it was. The "+" makes SQLite look for the ids: thousands may be pending.
 */
export async function tandaiInFlight(ids: readonly string[]): Promise<MutationQueueRow[]> {
  const diambil: MutationQueueRow[] = [];
  for (const bagian of inChunks(ids)) {
    const rows = await getDb().all<MutationQueueRow>(
      `UPDATE mutation_queue SET status = 'in_flight', updated_at = ?
       WHERE id IN (${placeholders(bagian)}) AND +status = 'pending' RETURNING *`,
      [Date.now(), ...bagian],
    );
    diambil.push(...rows);
  }
  return urutkan(diambil, ids);
}

/** What became of a delivered row. */
export interface DeliveryResult {
  /** As it was taken for delivery. */
  row: MutationQueueRow;
  status: MutationStatus;
  error?: DeliveryFailure;
}

/** Leaves rows alone that were reset or removed while they were on their way. */
export async function terapkanHasilBatch(hasil: readonly DeliveryResult[]): Promise<void> {
  const tanpaGalat = hasil.filter(({ error }) => !error);
  for (const status of new Set(tanpaGalat.map((satu) => satu.status))) {
    const ids = tanpaGalat.filter((satu) => satu.status === status).map(({ row }) => row.id);
    for (const bagian of inChunks(ids)) await tulisStatus(bagian, status);
  }
  for (const bagian of inChunks(hasil.filter(({ error }) => error))) await tulisGagal(bagian);
  for (const { row, status } of hasil) if (GIVEN_UP.includes(status)) void evictCacheForFailedCreate(row.id);
}

async function tulisStatus(ids: readonly string[], status: MutationStatus): Promise<void> {
  await getDb().run(
    `UPDATE mutation_queue SET status = ?, updated_at = ? WHERE id IN (${placeholders(ids)}) AND status = 'in_flight'`,
    [status, Date.now(), ...ids],
  );
}

async function tulisGagal(hasil: readonly DeliveryResult[]): Promise<void> {
  const baris = hasil.map(({ row, status, error = {} }): SqlValue[] => {
    const gagal = failureColumns(row, error);
    return [
      ...[row.id, status, gagal.attempts, gagal.last_error],
      ...[gagal.error_category, gagal.next_retry_at, gagal.conflict_attempts],
    ];
  });
  await getDb().run(
    `WITH hasil (id, status, attempts, last_error, error_category, next_retry_at, conflict_attempts)
       AS (VALUES ${baris.map((nilai) => `(${placeholders(nilai)})`).join()})
     UPDATE mutation_queue
     SET status = hasil.status, attempts = hasil.attempts, last_error = hasil.last_error,
         error_category = hasil.error_category, next_retry_at = hasil.next_retry_at,
         conflict_attempts = hasil.conflict_attempts, updated_at = ?
     FROM hasil WHERE mutation_queue.id = hasil.id AND mutation_queue.status = 'in_flight'`,
    [...baris.flat(), Date.now()],
  );
}

/** Whatever the row's status was. */
export async function markStatus(id: string, status: MutationStatus, error?: DeliveryFailure): Promise<void> {
  const row = error && (await getMutation(id));
  const kolom = { status, updated_at: Date.now(), ...(row && failureColumns(row, error)) };
  const isi = Object.keys(kolom).map((nama) => `${nama} = ?`);
  await getDb().run(`UPDATE mutation_queue SET ${isi.join()} WHERE id = ?`, [...Object.values(kolom), id]);
  if (GIVEN_UP.includes(status)) void evictCacheForFailedCreate(id);
}

/** The record will never be: without this, lists would go on showing it. */
export async function evictCacheForFailedCreate(id: string): Promise<void> {
  try {
    const row = await getDb().first<Pick<MutationQueueRow, 'resource_type' | 'resource_id'>>(
      `SELECT resource_type, resource_id FROM mutation_queue
       WHERE id = ? AND type LIKE '%.create' AND status IN ${sqlList(GIVEN_UP)}`,
      [id],
    );
    if (row) await removeCached(row.resource_type, row.resource_id);
  } catch {
    // The copy ends by itself after some days.
  }
}

/** Cancels the later changes of a record whose change failed for good. Returns their ids. */
export async function cascadeDropAfterPermanentFailure(gagal: MutationQueueRow, message: string): Promise<string[]> {
  const userId = gagal.user_id;
  if (useAuth.getState().user?.id !== userId) return [];
  const rows = await getDb().all<LaneRow>(
    `SELECT id, resource_id, created_at FROM mutation_queue
     WHERE resource_id = ? AND +user_id = ? AND status <> 'sync_scheduled'`,
    [gagal.resource_id, userId],
  );
  const ids = cascadeDropIds(rows, gagal);
  for (const id of ids) await markStatus(id, 'dropped', { category: 'deleted_record', message });
  return ids;
}
