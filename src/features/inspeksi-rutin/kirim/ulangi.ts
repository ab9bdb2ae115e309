import type { Statements } from '@/platform/database/types';
import { getDb } from '@/shared/db/sqlite';
import { retryNow } from '@/shared/mutation-queue/queue/enqueue';
import { getGivenUpWithStart } from '@/shared/mutation-queue/queue/patroli';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';

/**
 * Within a transaction, sends a refused change of a patrol again. One whose session doesn't run at the server goes again
 * whole: its finish alone would close it before its results. False when nothing but this change has to go.
 */
export async function ulangiSesi(tx: Statements, row: MutationQueueRow): Promise<boolean> {
  const [mulai, ...sesi] = await getGivenUpWithStart(row, tx);
  if (!mulai) return false;
  await retryNow(mulai, sesi, tx);
  return true;
}

export const ulangiPerubahan = (row: MutationQueueRow): Promise<boolean> =>
  getDb().transaction((tx) => ulangiSesi(tx, row));
