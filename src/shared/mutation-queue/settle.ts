import { placeholders, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { isOnline } from '@/shared/network/net';
import { tunggu } from '@/shared/util/tunggu';

import { ACCEPTED, ON_ITS_WAY, UNSETTLED, type MutationQueueRow, type MutationStatus } from './row';

export const DEFAULT_SETTLE_TIMEOUT_MS = 8000;
const JEDA_BACA_MS = 120;

export interface SettleResult {
  outcome: 'applied' | 'queued' | 'rejected';
  queueId: string;
  /** "purged" for a row that is gone. */
  status: MutationStatus | 'purged';
  errorCategory: string | null;
  message: string | null;
}

/** The server refused the change. */
export class MutationRejectedError extends Error {
  override readonly name = 'MutationRejectedError';
  readonly queueId: string;
  readonly category: string | null;
  readonly settleStatus: SettleResult['status'];

  constructor({ message, queueId, errorCategory, status }: SettleResult) {
    super(message ?? 'Aksi ditolak server.');
    this.queueId = queueId;
    this.category = errorCategory;
    this.settleStatus = status;
  }
}

interface SettleOptions {
  timeoutMs?: number;
  wait?: boolean;
  /** The resource types of a shared lane. When an earlier row of that lane is unsettled, the change isn't waited for. */
  jalur?: readonly string[];
}

type BarisTunggu = Pick<MutationQueueRow, 'status' | 'last_error' | 'error_category'>;

async function adaYangMendahului(queueId: string, jalur: readonly string[]): Promise<boolean> {
  if (jalur.length === 0) return false;
  const row = await getDb()
    .first(
      `SELECT 1 FROM mutation_queue AS lain JOIN mutation_queue AS ini ON ini.id = ? AND lain.user_id = ini.user_id
       WHERE lain.id <> ini.id AND lain.resource_type IN (${placeholders(jalur)})
         AND lain.status IN ${sqlList(UNSETTLED)} AND lain.created_at <= ini.created_at LIMIT 1`,
      [queueId, ...jalur],
    )
    .catch(() => null);
  return row !== null;
}

/** A row that can't be read counts as pending, because the change itself is stored. */
function bacaTunggu(queueId: string): Promise<BarisTunggu | null> {
  return getDb()
    .first<BarisTunggu>('SELECT status, last_error, error_category FROM mutation_queue WHERE id = ?', [queueId])
    .catch(() => ({ status: 'pending', last_error: null, error_category: null }));
}

/** Waits a moment for the server's answer to a queued change. Rejects when the server refused it. */
export async function awaitMutationSettled(
  queueId: string,
  { timeoutMs = DEFAULT_SETTLE_TIMEOUT_MS, wait = true, jalur = [] }: SettleOptions = {},
): Promise<SettleResult> {
  const hasil = (outcome: SettleResult['outcome'], status: SettleResult['status']): SettleResult => ({
    outcome,
    queueId,
    status,
    errorCategory: null,
    message: null,
  });
  if (!wait || !isOnline() || (await adaYangMendahului(queueId, jalur))) return hasil('queued', 'pending');

  // The phone's clock isn't used, because it is often corrected just when the network returns.
  let habis = false;
  const batas = setTimeout(() => (habis = true), timeoutMs);
  try {
    for (;;) {
      const row = await bacaTunggu(queueId);
      if (!row) return hasil('applied', 'purged');
      const { status, last_error: message, error_category: errorCategory } = row;
      if (status === ACCEPTED) return hasil('applied', status);
      if (!ON_ITS_WAY.includes(status)) {
        log.warn('mutation ditolak server', { queueId, status, category: errorCategory });
        throw new MutationRejectedError({ outcome: 'rejected', queueId, status, errorCategory, message });
      }
      if (habis) {
        log.info('mutation belum settle dalam batas tunggu — lanjut di antrean', { queueId, timeoutMs });
        return hasil('queued', status);
      }
      await tunggu(JEDA_BACA_MS);
    }
  } finally {
    clearTimeout(batas);
  }
}
