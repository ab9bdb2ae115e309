import { loadBackgroundTasks } from '@/platform/background-task';
import type { BackgroundTasks } from '@/platform/background-task/types';
import { useAuth } from '@/shared/auth/store';
import { initDatabase } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { waitForNetwork } from '@/shared/network/net';

import { watchForRejectedSession } from './rejected-session';

export const BACKGROUND_SYNC_TASK = 'dorirur-background-sync';
const JARAK_MENIT = 15;

async function jalankan(): Promise<'success' | 'failed'> {
  log.info('[background-task] fired');
  try {
    // The phone may have started the app just for this run; then no screen has prepared any of it.
    watchForRejectedSession();
    await Promise.all([initDatabase(), useAuth.getState().bootstrap(), waitForNetwork()]);
    const { deliverOnce } = await import('./queues');
    await deliverOnce();
    log.info('[background-task] resumeAll + detak antrean done');
    return 'success';
  } catch (failure) {
    log.warn('[background-task] failed', { err: failureText(failure) });
    return 'failed';
  }
}

/** Defines the background task. Returns null where the platform has none. */
function definisikan(): BackgroundTasks | null {
  try {
    const tugas = loadBackgroundTasks();
    tugas?.define(BACKGROUND_SYNC_TASK, jalankan);
    return tugas;
  } catch (failure) {
    const err = failureText(failure);
    log.warn('[background-task] native module belum ter-link — background sync disabled', { err });
    return null;
  }
}

const tugas = definisikan();

/** Has the phone wake the app now and then, also while it's closed. Never fails. */
export async function registerBackgroundSync(): Promise<void> {
  if (!tugas) return;
  try {
    if (await tugas.isRestricted()) {
      log.info('[background-task] restricted by user/OS — skip register');
    } else if (await tugas.isRegistered(BACKGROUND_SYNC_TASK)) {
      log.info('[background-task] already registered');
    } else {
      await tugas.register(BACKGROUND_SYNC_TASK, { minimumMinutes: JARAK_MENIT });
      log.info('[background-task] registered', { minutes: JARAK_MENIT });
    }
  } catch (failure) {
    log.warn('[background-task] register failed', { err: failureText(failure) });
  }
}

/** Never fails. @public The app itself doesn't call it. */
export async function unregisterBackgroundSync(): Promise<void> {
  try {
    if (!(await tugas?.isRegistered(BACKGROUND_SYNC_TASK))) return;
    await tugas?.unregister(BACKGROUND_SYNC_TASK);
    log.info('[background-task] unregistered');
  } catch (failure) {
    log.warn('[background-task] unregister failed', { err: failureText(failure) });
  }
}
