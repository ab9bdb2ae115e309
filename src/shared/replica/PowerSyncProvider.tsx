import { useEffect, type PropsWithChildren } from 'react';

import { cakupanAkun } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { log } from '@/shared/monitoring/log';
import { secureStore } from '@/shared/secure/storage';

import { connectPowerSync, disconnectPowerSync, getPowerSync } from './powersync';

/** Lets the first screen be drawn before the stream starts. */
const START_DELAY_MS = 1000;

/**
 * Keeps the replica connected for as long as somebody has a server session. What was downloaded outlasts a change of
 * user. Screens read it with `useLiveQuery`.
 */
export function PowerSyncProvider({ children }: PropsWithChildren) {
  const userId = useAuth((state) => state.user?.id);
  const sesiServer = useAuth((state) => state.sesiServer);
  // The service may go by the units that its token names. Who has moved needs a new one, or his new unit's data won't come for hours.
  const cakupan = useAuth(({ user }) => user && cakupanAkun(user));

  useEffect(() => {
    secureStore.set('dorirur.feature.usePowerSync', '1').catch(() => {});
  }, []);

  useEffect(() => {
    // The first screen waits for it. Opened here, it is ready by the time that the scripts of that screen are.
    if (userId)
      getPowerSync()
        .ready()
        .catch(() => {});
  }, [userId]);

  useEffect(() => {
    if (!userId || !sesiServer) return;
    const timer = setTimeout(() => {
      connectPowerSync().catch((failure: unknown) => log.error('PowerSync connect failed', failure));
    }, START_DELAY_MS);
    return () => {
      clearTimeout(timer);
      // It only fails for a replica that never opened.
      disconnectPowerSync().catch(() => {});
    };
  }, [userId, sesiServer, cakupan]);

  return children;
}
