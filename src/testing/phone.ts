import { setTimeout as pause } from 'node:timers/promises';

import { setAppState } from '@/platform/app-state/index.node';
import { databaseFaults } from '@/platform/database/index.node';
import { fileFaults } from '@/platform/files/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { secureStoreFaults } from '@/platform/secure-store/index.node';
import { wipeTestPhone } from '@/platform/test-phone';
import { initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { initNetListener } from '@/shared/network/net';
import { tungguSalinanTertulis } from '@/shared/offline/salinan-jawaban';

/** Starts a test on a phone that is online and in front, with empty tables, no files, no secrets and no faults. */
export async function emptyPhone(): Promise<void> {
  for (const faults of [databaseFaults, fileFaults, secureStoreFaults]) faults.clear();
  await resetDbConnection();
  // Of the last test's phone.
  await tungguSalinanTertulis();
  try {
    wipeTestPhone();
  } catch {
    // Where Windows keeps a deleted file for as long as somebody writes it.
    await pause(1000);
    wipeTestPhone();
  }
  await initDatabase();
  initNetListener();
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  setAppState('active');
}
