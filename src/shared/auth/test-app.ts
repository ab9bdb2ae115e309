import type * as Crypto from 'node:crypto';

import { env } from '@/config/env';
import { setNetworkState } from '@/platform/network/index.node';
import { apiClient, setSesiDitolakHandler } from '@/shared/api/client';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { insertRow, queueMutation } from '@/shared/mutation-queue/test-rows';
import { initNetListener } from '@/shared/sync/net';

import { startCabutTertunda } from './cabut-sesi';
import { type Digest } from './pbkdf2';
import { useAuth } from './store';

// Node derives the same bytes in one go, where the app makes two asynchronous calls for each of its many rounds.
jest.mock('./pbkdf2', () => {
  const { pbkdf2Sync } = jest.requireActual<typeof Crypto>('node:crypto');
  return {
    ...jest.requireActual<object>('./pbkdf2'),
    pbkdf2Sha256: (_digest: Digest, password: Uint8Array, salt: Uint8Array, iterations: number) =>
      Promise.resolve(pbkdf2Sync(password, salt, iterations, 32, 'sha256')),
  };
});

/** For tests: the services of the app that have to do with the session, against this server. */
export async function startApp(apiUrl: string) {
  // A phone that is slow when measured gets the fewest rounds.
  let clock = 0;
  jest.spyOn(performance, 'now').mockImplementation(() => (clock += 1000));
  jest.replaceProperty(env, 'apiUrl', apiUrl);
  jest.replaceProperty(env, 'pushProjectId', 'proyek');
  initNetListener();
  await initDatabase();
  await useAuth.getState().bootstrap();
  setSesiDitolakHandler(() => void useAuth.getState().turunKeOffline());
  const stop = startCabutTertunda(() => useAuth.getState().user?.id ?? null);
  return {
    ...{ apiClient, getDb, insertRow, queueMutation },
    auth: useAuth.getState,
    async end() {
      stop();
      await resetDbConnection();
    },
    setOnline: (online: boolean) =>
      setNetworkState({ isConnected: online, isInternetReachable: online, type: online ? 'wifi' : 'none' }),
  };
}
