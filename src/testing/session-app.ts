import { env } from '@/config/env';
import { setNetworkState } from '@/platform/network/index.node';
import { secureStoreFaults } from '@/platform/secure-store/index.node';
import { apiClient, setSesiDitolakHandler } from '@/shared/api/client';
import { startCabutTertunda } from '@/shared/auth/cabut-sesi';
import { setelahResetPassword } from '@/shared/auth/kredensial';
import { useAuth } from '@/shared/auth/store';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { initNetListener } from '@/shared/network/net';

import { queueMutation } from './outbox-rows';

/** Starts the services of the app that have to do with the session, against this server. */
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
    secureStoreFaults,
    setelahResetPassword,
    auth: useAuth.getState,
    async end() {
      stop();
      await resetDbConnection();
    },
    setOnline: (online: boolean) =>
      setNetworkState({ isConnected: online, isInternetReachable: online, type: online ? 'wifi' : 'none' }),
  };
}
