import type { SqlValue } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { cascadeDropIds, selectEligibleBatch, type BarisJalur } from '@/shared/mutation-queue/jalur';
import { catatGagal, type GagalKirim } from '@/shared/mutation-queue/jenjang';
import {
  perBagian,
  TEMPO_ULANG,
  tempat,
  type MutationQueueRow,
  type MutationStatus,
} from '@/shared/mutation-queue/row';
import { removeCached } from '@/shared/offline/offline-cache';

import { bacaMutasi } from './baca';

const SELESAI: readonly MutationStatus[] = ['failed_permanent', 'dropped'];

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

function bacaMenunggu(userId: string, jumlah: number): Promise<BarisJalur[]> {
  return getDb().all<BarisJalur>(
    `SELECT id, resource_id, resource_type, status, created_at, ${TEMPO_ULANG}
     FROM mutation_queue WHERE user_id = ? AND status NOT IN ('sync_scheduled', 'failed_permanent', 'dropped')
     ORDER BY rowid LIMIT ?`,
    [Date.now(), userId, jumlah],
  );
}

async function bacaUrut(ids: readonly string[]): Promise<MutationQueueRow[]> {
  const rows: MutationQueueRow[] = [];
  for (const bagian of perBagian(ids)) {
    const sql = `SELECT * FROM mutation_queue WHERE id IN (${tempat(bagian)})`;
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
  for (const bagian of perBagian(ids)) {
    const rows = await getDb().all<MutationQueueRow>(
      `UPDATE mutation_queue SET status = 'in_flight', updated_at = ?
       WHERE id IN (${tempat(bagian)}) AND +status = 'pending' RETURNING *`,
      [Date.now(), ...bagian],
    );
    diambil.push(...rows);
  }
  return urutkan(diambil, ids);
}

/** What became of a delivered row. */
export interface HasilMutasi {
  /** As it was taken for delivery. */
  row: MutationQueueRow;
  status: MutationStatus;
  error?: GagalKirim;
}

/** Leaves rows alone that were reset or removed while they were on their way. */
export async function terapkanHasilBatch(hasil: readonly HasilMutasi[]): Promise<void> {
  const tanpaGalat = hasil.filter(({ error }) => !error);
  for (const status of new Set(tanpaGalat.map((satu) => satu.status))) {
    const ids = tanpaGalat.filter((satu) => satu.status === status).map(({ row }) => row.id);
    for (const bagian of perBagian(ids)) await tulisStatus(bagian, status);
  }
  for (const bagian of perBagian(hasil.filter(({ error }) => error))) await tulisGagal(bagian);
  for (const { row, status } of hasil) if (SELESAI.includes(status)) void evictCacheForFailedCreate(row.id);
}

async function tulisStatus(ids: readonly string[], status: MutationStatus): Promise<void> {
  await getDb().run(
    `UPDATE mutation_queue SET status = ?, updated_at = ? WHERE id IN (${tempat(ids)}) AND status = 'in_flight'`,
    [status, Date.now(), ...ids],
  );
}

async function tulisGagal(hasil: readonly HasilMutasi[]): Promise<void> {
  const baris = hasil.map(({ row, status, error = {} }): SqlValue[] => {
    const gagal = catatGagal(row, error);
    return [
      ...[row.id, status, gagal.attempts, gagal.last_error],
      ...[gagal.error_category, gagal.next_retry_at, gagal.conflict_attempts],
    ];
  });
  await getDb().run(
    `WITH hasil (id, status, attempts, last_error, error_category, next_retry_at, conflict_attempts)
       AS (VALUES ${baris.map((nilai) => `(${tempat(nilai)})`).join()})
     UPDATE mutation_queue
     SET status = hasil.status, attempts = hasil.attempts, last_error = hasil.last_error,
         error_category = hasil.error_category, next_retry_at = hasil.next_retry_at,
         conflict_attempts = hasil.conflict_attempts, updated_at = ?
     FROM hasil WHERE mutation_queue.id = hasil.id AND mutation_queue.status = 'in_flight'`,
    [...baris.flat(), Date.now()],
  );
}

/** Whatever the row's status was. */
export async function markStatus(id: string, status: MutationStatus, error?: GagalKirim): Promise<void> {
  const row = error && (await bacaMutasi(id));
  const kolom = { status, updated_at: Date.now(), ...(row && catatGagal(row, error)) };
  const isi = Object.keys(kolom).map((nama) => `${nama} = ?`);
  await getDb().run(`UPDATE mutation_queue SET ${isi.join()} WHERE id = ?`, [...Object.values(kolom), id]);
  if (SELESAI.includes(status)) void evictCacheForFailedCreate(id);
}

/** The record will never be: without this, lists would go on showing it. */
export async function evictCacheForFailedCreate(id: string): Promise<void> {
  try {
    const row = await getDb().first<Pick<MutationQueueRow, 'resource_type' | 'resource_id'>>(
      `SELECT resource_type, resource_id FROM mutation_queue
       WHERE id = ? AND type LIKE '%.create' AND status IN ('failed_permanent', 'dropped')`,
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
  const rows = await getDb().all<BarisJalur>(
    `SELECT id, resource_id, created_at FROM mutation_queue
     WHERE resource_id = ? AND +user_id = ? AND status <> 'sync_scheduled'`,
    [gagal.resource_id, userId],
  );
  const ids = cascadeDropIds(rows, gagal);
  for (const id of ids) await markStatus(id, 'dropped', { category: 'deleted_record', message });
  return ids;
}
