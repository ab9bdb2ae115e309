import type { SqlValue } from '@/platform/database/types';
import { IN_JSON_LIST } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';

import type { LaporanType } from '../jenis';
import { hapusSalinan } from './salinan';

/** Rows first: when the app is killed in between, copies without a row are cleared away later. Returns how many. */
export async function buangBaris(syarat: string, nilai: readonly SqlValue[]): Promise<number> {
  const rows = await getDb().all<{ local_path: string }>(
    `DELETE FROM foto_upload_queue WHERE ${syarat} RETURNING local_path`,
    nilai,
  );
  await hapusSalinan(rows.map(({ local_path }) => local_path));
  return rows.length;
}

export async function removeQueueRow(id: string): Promise<void> {
  await buangBaris('id = ?', [id]);
  log.info('foto queue row removed', { id });
}

interface Pilihan {
  /** Ids of rows that stay. */
  kecuali?: readonly string[];
  /** Ids of the only rows that may go. */
  hanya?: readonly string[];
}

/** Returns how many photos of the report went. */
export async function purgeQueueForLaporan(
  laporanType: LaporanType,
  laporanId: string,
  { kecuali = [], hanya }: Pilihan = {},
): Promise<number> {
  const count = await buangBaris(
    `resource = ? AND resource_client_id = ? AND id NOT ${IN_JSON_LIST} AND (? OR id ${IN_JSON_LIST})`,
    [laporanType, laporanId, JSON.stringify(kecuali), Number(!hanya), JSON.stringify(hanya ?? [])],
  );
  if (count > 0) log.info('foto queue purged for laporan', { laporanType, laporanId, count });
  return count;
}

/** Parts of reports that were deleted while the app runs. */
const anakDibuang = new Set<string>();

export function anakSudahDibuang(childId: string | null | undefined): boolean {
  return !!childId && anakDibuang.has(childId);
}

/**
 * For deleted parts of a report, by the server's ids or by those from this phone. What is being sent right now ends when
 * the server doesn't find its part.
 */
export async function buangFotoAnak(childIds: readonly string[]): Promise<number> {
  if (childIds.length === 0) return 0;
  for (const id of childIds) anakDibuang.add(id);
  const ids = JSON.stringify(childIds);
  const milikAnak = `(parent_child_id ${IN_JSON_LIST} OR parent_child_temp_id ${IN_JSON_LIST})`;
  const n = await buangBaris(`status IN ('pending', 'failed') AND ${milikAnak}`, [ids, ids]);
  if (n > 0) log.info('foto antrean milik anak yang dihapus dibuang', { n });
  return n;
}
