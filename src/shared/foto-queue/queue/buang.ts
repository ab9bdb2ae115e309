import type { SqlValue, Statements } from '@/platform/database/types';
import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { nameByAddress } from '@/shared/offline/copies';
import { kindOfResource } from '@/shared/offline/server-record';

import type { LaporanType } from '../jenis';
import { FOTO_UNDELIVERED, REPORT_DELETED, sentByUser, type FotoUploadQueueRow } from './baris';
import { removeCopies } from './salinan';

type Terhapus = Pick<FotoUploadQueueRow, 'local_path' | 'resource' | 'resource_client_id' | 'server_url'>;

/**
 * Deletes rows, and returns their files. The phone's copy of a record that was never read again names its photos by these. It gets the
 * addresses instead, or an edit without a signal could replace none of them.
 */
async function takeRows(tx: Statements, syarat: string, nilai: readonly SqlValue[]): Promise<string[]> {
  const sql = `DELETE FROM foto_upload_queue WHERE ${syarat} RETURNING local_path, resource, resource_client_id, server_url`;
  const rows = await tx.all<Terhapus>(sql, nilai);
  for (const { local_path: file, resource, resource_client_id: resourceId, server_url: address } of rows) {
    if (address) await nameByAddress(tx, { kind: kindOfResource(resource), resourceId }, { file, address });
  }
  return rows.map(({ local_path }) => local_path);
}

/** Deletes rows and then their copies, and returns their number. A copy left by a kill in between is cleared away later. */
export async function deleteRows(syarat: string, nilai: readonly SqlValue[]): Promise<number> {
  const copies = await getDb().transaction((tx) => takeRows(tx, syarat, nilai));
  await removeCopies(copies);
  return copies.length;
}

/** Deletes a user's rows of a report within a transaction. Returns their copies, for `removeCopies` after the commit. */
export function takeFotosOfLaporan(
  tx: Statements,
  { resource, laporanId, userId }: Record<'resource' | 'laporanId' | 'userId', string>,
): Promise<string[]> {
  const syarat = `resource = ? AND resource_client_id = ? AND ${sentByUser('foto_upload_queue')}`;
  return takeRows(tx, syarat, [resource, laporanId, userId]);
}

export async function removeQueueRow(id: string): Promise<void> {
  await deleteRows('id = ?', [id]);
  log.info('foto queue row removed', { id });
}

interface Pilihan {
  /** Ids of rows that stay. */
  kecuali?: readonly string[];
  /** Ids of the only rows that may go. */
  hanya?: readonly string[];
}

/** Removes a report's photos from the queue, and returns their number. */
export async function purgeQueueForLaporan(
  laporanType: LaporanType,
  laporanId: string,
  { kecuali = [], hanya }: Pilihan = {},
): Promise<number> {
  const count = await deleteRows(
    `resource = ? AND resource_client_id = ? AND id NOT ${IN_JSON_LIST} AND (? OR id ${IN_JSON_LIST})`,
    [laporanType, laporanId, JSON.stringify(kecuali), Number(!hanya), JSON.stringify(hanya ?? [])],
  );
  if (count > 0) log.info('foto queue purged for laporan', { laporanType, laporanId, count });
  return count;
}

/** Gives up the photos of a record that is known to be deleted. They stay as long as other failed photos. */
export async function giveUpFotosOfDeleted(laporanId: string, db: Statements = getDb()): Promise<void> {
  await db.run(
    `UPDATE foto_upload_queue SET status = 'failed', last_error = ?, failed_at = ?
     WHERE resource_client_id = ? AND status IN ${sqlList(FOTO_UNDELIVERED)}`,
    [REPORT_DELETED, Date.now(), laporanId],
  );
}

/** Parts of reports that were deleted while the app runs. */
const anakDibuang = new Set<string>();

export function anakSudahDibuang(childId: string | null | undefined): boolean {
  return !!childId && anakDibuang.has(childId);
}

/**
 * Removes the photos of deleted parts of a report, given by the server's ids or by those from this phone. A photo that is
 * being sent right now is removed when the server answers that its part is missing.
 * @public The app itself doesn't call it.
 */
export async function buangFotoAnak(childIds: readonly string[]): Promise<number> {
  if (childIds.length === 0) return 0;
  for (const id of childIds) anakDibuang.add(id);
  const ids = JSON.stringify(childIds);
  const milikAnak = `(parent_child_id ${IN_JSON_LIST} OR parent_child_temp_id ${IN_JSON_LIST})`;
  const n = await deleteRows(`status IN ('pending', 'failed') AND ${milikAnak}`, [ids, ids]);
  if (n > 0) log.info('foto antrean milik anak yang dihapus dibuang', { n });
  return n;
}
