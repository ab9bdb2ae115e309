import type { SqlValue } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { statusMutasiPenahan } from '@/shared/foto-queue/tujuan-hilang';
import { log } from '@/shared/monitoring/log';
import { MEMBUAT_REKAMAN } from '@/shared/mutation-queue/row';

import type { FotoUploadQueueRow } from '../queue/baris';

/** A change of the photo's report that the photo waits for. */
interface MutasiInduk {
  status: string;
  next_retry_at: number | null;
}

const JEDA_TERPENDEK_MS = 2000;
const JEDA_TERPANJANG_MS = 300_000;
/** Only the user, or much time, changes anything. */
const JEDA_MACET_MS = 60_000;

const DITOLAK = "status IN ('failed_permanent', 'dropped')";
const STATUS_DARI = 'status IN (SELECT value FROM json_each(?))';

/** The change that is due first. Undefined when that can't be told. */
async function cariMutasi(
  resourceId: string,
  syarat: string,
  nilai: readonly SqlValue[],
): Promise<MutasiInduk | null | undefined> {
  const userId = useAuth.getState().user?.id ?? null;
  try {
    return await getDb().first<MutasiInduk>(
      `SELECT status, next_retry_at FROM mutation_queue
       WHERE resource_id = ? AND +user_id = COALESCE(?, user_id) AND (${syarat})
       ORDER BY ${DITOLAK}, COALESCE(next_retry_at, 0) LIMIT 1`,
      [resourceId, userId, ...nilai],
    );
  } catch (err) {
    log.warn('cek mutation_queue gagal', { resourceId, err });
    return undefined;
  }
}

/** Also true when it can't be told. */
export async function adaMutasi(resourceId: string, statuses: readonly string[]): Promise<boolean> {
  return (await cariMutasi(resourceId, STATUS_DARI, [JSON.stringify(statuses)])) !== null;
}

/**
 * What the photo has to wait for. That includes a refused create: until somebody tries it again, the server has no place
 * for the photo and would refuse it each time.
 */
export async function cariPenahan(row: FotoUploadQueueRow): Promise<MutasiInduk | null> {
  const statuses = statusMutasiPenahan(row.resource, row.foto_group);
  const penahan = await cariMutasi(
    row.resource_client_id,
    `${STATUS_DARI} OR (${MEMBUAT_REKAMAN} AND ${DITOLAK} AND resource_id NOT IN (
       SELECT resource_id FROM mutation_queue WHERE resource_id = ? AND ${MEMBUAT_REKAMAN} AND status = 'sync_scheduled'
     ))`,
    [JSON.stringify(statuses), row.resource_client_id],
  );
  return penahan ?? null;
}

/** How long a photo waits before it looks at its report again. */
export function jedaTungguInduk({ status, next_retry_at }: MutasiInduk, now: number): number {
  if (['conflict', 'failed_permanent', 'dropped'].includes(status)) return JEDA_MACET_MS;
  if (status === 'in_flight' || next_retry_at === null) return JEDA_TERPENDEK_MS;
  return Math.min(Math.max(next_retry_at - now + 500, JEDA_TERPENDEK_MS), JEDA_TERPANJANG_MS);
}
