import { appState } from '@/platform/app-state';
import { loadBackgroundTasks } from '@/platform/background-task';
import type { BackgroundTasks } from '@/platform/background-task/types';
import { keyValueStore } from '@/platform/key-value';
import { useAuth } from '@/shared/auth/store';
import { initDatabase } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { waitForNetwork } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

import { watchForRejectedSession } from './rejected-session';

export const BACKGROUND_SYNC_TASK = 'dorirur-background-sync';
const JARAK_MENIT = 15;
/** Holds when the last run began. */
const LAST_RUN = 'background-task-last-run';

async function jalankan(): Promise<'success' | 'failed'> {
  log.info('[background-task] fired');
  keyValueStore.set(LAST_RUN, String(Date.now())).catch(() => {});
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
    tugas?.define(BACKGROUND_SYNC_TASK, jalankan, { minimumMinutes: JARAK_MENIT });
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

async function bringForward(): Promise<void> {
  if (!tugas) return;
  try {
    const lastRun = Number(await keyValueStore.get(LAST_RUN));
    // Runs stay that far apart, and one that is under way isn't ended. The phone's clock may have been put back since.
    if (Math.abs(Date.now() - lastRun) < JARAK_MENIT * MINUTE_MS) return;
    await tugas.bringForward(BACKGROUND_SYNC_TASK);
  } catch (failure) {
    log.warn('[background-task] run not brought forward', { err: failureText(failure) });
  }
}

/**
 * Has the task run a minute after the app is left: from Android 15 on, only a run gives it the network back then. One that comes due while
 * the app is in front is put off by the whole interval. Returns the function that ends it.
 */
export function runSoonAfterLeaving(): () => void {
  return appState.subscribe((state) => {
    if (state === 'background') void bringForward();
  });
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
