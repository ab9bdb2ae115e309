import type { Statements } from '@/platform/database/types';
import { IN_JSON_LIST } from '@/shared/db/sql';

/** Queued photos that an edit takes out of its report. */
export interface FotoDibuang {
  /** By their rows in the queue. A delivered photo that is named here loses its copy on the phone. */
  ids?: readonly string[];
  /** All undelivered photos of these parts of the report, by the server's ids or by those from this phone. */
  anak?: readonly string[];
  /**
   * The addresses of the delivered photos that stay, for each list that the server then numbers anew. With their old numbers in the
   * queue, the next photo would leave a gap of which only this phone knows.
   */
  sisa?: readonly (readonly string[])[];
}

interface Penandaan extends FotoDibuang {
  laporanId: string;
  mutationId: string;
  /** Rows that the same edit has just queued. */
  kecuali: readonly string[];
}

/**
 * Holds photos back that an edit removes, and numbers those that stay. The former are deleted when the edit is accepted, and wait again
 * when its row is removed. Returns their ids.
 */
export async function markRemovedByEdit(tx: Statements, tanda: Penandaan): Promise<string[]> {
  const { laporanId, mutationId, ids = [], anak = [], sisa = [], kecuali } = tanda;
  const rows = await tx.all<{ id: string }>(
    `UPDATE foto_upload_queue SET removed_by_mutation = ?
     WHERE resource_client_id = ? AND removed_by_mutation IS NULL AND id NOT ${IN_JSON_LIST}
       AND (id ${IN_JSON_LIST}
         OR (status <> 'success' AND (parent_child_id ${IN_JSON_LIST} OR parent_child_temp_id ${IN_JSON_LIST})))
     RETURNING id`,
    [mutationId, laporanId, ...[kecuali, ids, anak, anak].map((daftar) => JSON.stringify(daftar))],
  );
  for (const urls of sisa) {
    await tx.run(
      `UPDATE foto_upload_queue SET photo_index = daftar.key FROM json_each(?) AS daftar
       WHERE resource_client_id = ? AND server_url = daftar.value`,
      [JSON.stringify(urls), laporanId],
    );
  }
  return rows.map(({ id }) => id);
}

/** A photo that an edit counted on to follow it is on its way by now, or has arrived. The save has to be planned anew. */
export class FotoBerangkatError extends Error {
  override readonly name = 'FotoBerangkatError';

  constructor() {
    super('Foto laporan ini baru saja terkirim. Simpan sekali lagi.');
  }
}

/** Lets waiting photos go only after an edit. Throws when one of them doesn't wait any more. */
export async function markFollowing(tx: Statements, ids: readonly string[], mutationId: string): Promise<void> {
  const { changes } = await tx.run(
    `UPDATE foto_upload_queue SET follows_mutation = ? WHERE id ${IN_JSON_LIST} AND status IN ('pending', 'failed')`,
    [mutationId, JSON.stringify(ids)],
  );
  if (changes !== ids.length) throw new FotoBerangkatError();
}

/** What one save of an edit did to the queue. */
export interface FotoEdit {
  mutationId: string;
  added: readonly string[];
  removed: readonly string[];
}

/** Undoes it. Returns the copies that no row needs any more, to be deleted after the commit. */
export async function undoFotoEdit(tx: Statements, { mutationId, added, removed }: FotoEdit): Promise<string[]> {
  const unmark = `UPDATE foto_upload_queue SET removed_by_mutation = NULL WHERE id ${IN_JSON_LIST}`;
  await tx.run(unmark, [JSON.stringify(removed)]);
  // A photo that was in the queue before this save has kept its old row, which names no edit and stays.
  const rows = await tx.all<{ local_path: string }>(
    `DELETE FROM foto_upload_queue WHERE added_by_mutation = ? AND id ${IN_JSON_LIST} RETURNING local_path`,
    [mutationId, JSON.stringify(added)],
  );
  return rows.map(({ local_path }) => local_path);
}

/** Whether an edit brings photos, or takes queued ones out. */
export async function hasFotosOfEdit(tx: Statements, mutationId: string): Promise<boolean> {
  const sql = 'SELECT 1 FROM foto_upload_queue WHERE ? IN (added_by_mutation, removed_by_mutation) LIMIT 1';
  return (await tx.first(sql, [mutationId])) !== null;
}

/** Deletes the photos that an edit has brought, or only those of some groups. Their copies are left to the housekeeping. */
export async function dropFotosOfEdit(tx: Statements, mutationId: string, groups?: readonly string[]): Promise<void> {
  const [only, values] = groups ? [`AND foto_group ${IN_JSON_LIST}`, [JSON.stringify(groups)]] : ['', []];
  await tx.run(`DELETE FROM foto_upload_queue WHERE added_by_mutation = ? ${only}`, [mutationId, ...values]);
}
