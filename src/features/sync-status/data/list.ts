import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { purgeQueueForLaporan } from '@/shared/foto-queue/queue/buang';
import {
  findDeletedReports,
  listActiveFotoRows,
  sumFotoBytes,
  type ActiveFotoRow,
} from '@/shared/foto-queue/queue/daftar';
import { failureText, log } from '@/shared/monitoring/log';
import { hasAnyMutation } from '@/shared/mutation-queue/queue/baca';
import { resourceOfKind } from '@/shared/offline/server-record';
import { getPowerSync } from '@/shared/replica/powersync';
import { MODUL_KERJA } from '@/shared/schemas/modul';
import { dalamBatas } from '@/shared/util/batas-waktu';

/** The reports whose photos can become orphans. */
export const ORPHAN_TYPES: readonly LaporanType[] = [...MODUL_KERJA.map(resourceOfKind), 'temuan'];

type Laporan = Pick<ActiveFotoRow, 'resource' | 'resource_client_id'>;

/** Stands for all queued photos of one report. */
export const orphanKey = ({ resource, resource_client_id }: Laporan) => `${resource}|${resource_client_id}`;

/**
 * An orphan's photos get deleted, so this takes only proof. That the server doesn't know a report isn't enough: it knows as
 * little of one in the outbox, or of one of another unit, as of a deleted one.
 */
async function findOrphans(rows: readonly Laporan[]): Promise<Laporan[]> {
  const userId = useAuth.getState().user?.id ?? '';
  const orphans: Laporan[] = [];
  for (const resource of ORPHAN_TYPES) {
    const ids = rows.filter((row) => row.resource === resource).map((row) => row.resource_client_id);
    if (ids.length === 0) continue;
    try {
      for (const id of await findDeletedReports(resource, ids, userId)) {
        if (!(await hasAnyMutation(getDb(), id))) orphans.push({ resource, resource_client_id: id });
      }
    } catch (failure) {
      log.warn('detectOrphanKeys failed for table', { table: resource, err: failureText(failure) });
    }
  }
  return orphans;
}

/** The keys of those reports that are known to be deleted. Never fails. */
export async function detectOrphanKeys(rows: readonly Laporan[]): Promise<Set<string>> {
  return new Set((await findOrphans(rows)).map(orphanKey));
}

/** Looks for orphans anew, and removes their photos with the private copies. Returns how many photos. */
export async function purgeAllOrphans(): Promise<{ foto: number }> {
  const orphans = await findOrphans(await listActiveFotoRows(500));
  let foto = 0;
  for (const { resource, resource_client_id } of orphans)
    foto += await purgeQueueForLaporan(resource, resource_client_id);
  if (orphans.length > 0) log.info('purgeAllOrphans done', { foto });
  return { foto };
}

/** In bytes. A database that can't be measured counts as 0. */
export interface StorageStats {
  fotoBytes: number;
  psDbBytes: number;
  sqliteBytes: number;
  totalBytes: number;
}

/** A replica that doesn't open must not hold up the diagnostic report, which is needed most in that case. */
const BATAS_UKUR_MS = 3000;

/** Asks the database itself for the size of its file, which in a browser has no address. */
async function ukurDatabase(db: { all(sql: string): Promise<object[]> }): Promise<number> {
  const pragma = async (name: string) => Number(Object.values((await db.all(`PRAGMA ${name}`))[0] ?? {})[0]);
  const bytes = Promise.all([pragma('page_count'), pragma('page_size')]).then(([count, size]) => count * size);
  return (await dalamBatas(bytes, BATAS_UKUR_MS).catch(() => 0)) || 0;
}

export async function getStorageStats(): Promise<StorageStats> {
  const fotoBytes = await sumFotoBytes();
  const sqliteBytes = await ukurDatabase(getDb());
  const psDbBytes = await ukurDatabase(getPowerSync());
  return { fotoBytes, psDbBytes, sqliteBytes, totalBytes: fotoBytes + psDbBytes + sqliteBytes };
}
