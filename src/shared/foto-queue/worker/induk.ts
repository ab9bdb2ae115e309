import { log } from '@/shared/monitoring/log';
import { findFirstDue, findGivenUpCreate, type BlockingMutation } from '@/shared/mutation-queue/queue/baca';
import { GIVEN_UP, type MutationStatus } from '@/shared/mutation-queue/row';

import { JEDA_INDUK_MS, JEDA_TERPANJANG_MS, SETELAH_INDUK_MS, type FotoUploadQueueRow } from '../queue/baris';
import { statusMutasiPenahan } from '../tujuan-hilang';

/** The wait behind a change that is in conflict or given up, which won't go soon. */
const JEDA_MACET_MS = 60_000;

function logUnreadable(resourceId: string, err: unknown): void {
  log.warn('cek mutation_queue gagal', { resourceId, err });
}

/** Whether the record has a change in one of these statuses. Also true when the outbox can't be read. */
export async function hasMutationIn(resourceId: string, statuses: readonly MutationStatus[]): Promise<boolean> {
  try {
    return (await findFirstDue(resourceId, statuses)) !== null;
  } catch (err) {
    logUnreadable(resourceId, err);
    return true;
  }
}

/**
 * Finds the change that the photo has to wait for. That may be a refused create: until somebody tries it again, the server
 * has no place for the photo and would refuse it each time.
 */
export async function findBlocker(row: FotoUploadQueueRow): Promise<BlockingMutation | null> {
  const resourceId = row.resource_client_id;
  try {
    const waiting = await findFirstDue(resourceId, statusMutasiPenahan(row.resource, row.foto_group));
    return waiting ?? (await findGivenUpCreate(resourceId));
  } catch (err) {
    logUnreadable(resourceId, err);
    return null;
  }
}

/** How long a photo waits before it looks at its report again. */
export function jedaTungguInduk({ status, next_retry_at }: BlockingMutation, now: number): number {
  if (status === 'conflict' || GIVEN_UP.includes(status)) return JEDA_MACET_MS;
  if (status === 'in_flight' || next_retry_at === null) return JEDA_INDUK_MS;
  return Math.min(Math.max(next_retry_at - now + SETELAH_INDUK_MS, JEDA_INDUK_MS), JEDA_TERPANJANG_MS);
}
