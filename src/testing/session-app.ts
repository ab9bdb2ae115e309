import type * as Crypto from 'node:crypto';

import { env } from '@/config/env';
import { setNetworkState } from '@/platform/network/index.node';
import { apiClient, setSesiDitolakHandler } from '@/shared/api/client';
import { startCabutTertunda } from '@/shared/auth/cabut-sesi';
import { type Digest } from '@/shared/auth/pbkdf2';
import { useAuth } from '@/shared/auth/store';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { initNetListener } from '@/shared/network/net';

import { queueMutation } from './outbox-rows';

// Node derives the same bytes in one go, where the app makes two asynchronous calls for each of its many rounds.
jest.mock('@/shared/auth/pbkdf2', () => {
  const { pbkdf2Sync } = jest.requireActual<typeof Crypto>('node:crypto');
  return {
    ...jest.requireActual<object>('@/shared/auth/pbkdf2'),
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
    apiClient,
    getDb,
    queueMutation,
    auth: useAuth.getState,
    async end() {
      stop();
      await resetDbConnection();
    },
    setOnline: (online: boolean) =>
      setNetworkState({ isConnected: online, isInternetReachable: online, type: online ? 'wifi' : 'none' }),
  };
}
