import { failureText, log } from '@/shared/monitoring/log';
import { secureStore } from '@/shared/secure/storage';

import { getDb } from './sqlite';

const LAST_SUCCESS_KEY = 'dorirur.sync.lastSuccessAt';
const MOST_ROWS = 200;

export interface SyncActivityRow {
  id: number;
  /** What happened, such as "foto_upload". */
  kind: string;
  /** 1 for a success, 0 for a failure. */
  ok: number;
  /** For the user. */
  message: string | null;
  /** Id of the report concerned. */
  ref: string | null;
  /** Epoch milliseconds. */
  at: number;
}

/** Writes a line to the activity log. It never fails, because it must not disturb a delivery. */
export async function recordActivity(
  kind: string,
  ok: boolean,
  { message = null, ref = null }: { message?: string | null; ref?: string | null } = {},
): Promise<void> {
  try {
    const at = Date.now();
    await getDb().transaction(async (tx) => {
      const values = [kind, ok ? 1 : 0, message, ref, at];
      await tx.run('INSERT INTO sync_activity (kind, ok, message, ref, at) VALUES (?, ?, ?, ?, ?)', values);
      const kept = `SELECT id FROM sync_activity ORDER BY id DESC LIMIT ${MOST_ROWS}`;
      await tx.run(`DELETE FROM sync_activity WHERE id NOT IN (${kept})`);
    });
    if (ok) await secureStore.set(LAST_SUCCESS_KEY, String(at));
  } catch (failure) {
    log.warn('[sync-activity] record failed', { err: failureText(failure) });
  }
}

/** The newest first; none when they can't be read. */
export async function listRecentActivity(limit = 50): Promise<SyncActivityRow[]> {
  try {
    return await getDb().all<SyncActivityRow>('SELECT * FROM sync_activity ORDER BY id DESC LIMIT ?', [limit]);
  } catch {
    return [];
  }
}

/** Epoch milliseconds; null when nothing has succeeded yet. */
export async function getLastSuccessAt(): Promise<number | null> {
  const digits = /^\d+/.exec((await secureStore.get(LAST_SUCCESS_KEY)) ?? '');
  return digits && Number(digits[0]);
}
