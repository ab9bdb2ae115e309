import { useEffect, type PropsWithChildren } from 'react';

import { useAuth } from '@/shared/auth/store';
import { whenIdle } from '@/shared/local-first/when-idle';
import { log } from '@/shared/monitoring/log';
import { secureStore } from '@/shared/secure/storage';

import { connectPowerSync, disconnectPowerSync } from '../powersync';

/**
 * Keeps the replica connected for as long as somebody has a server session. What was downloaded outlasts a change of
 * user. Screens read it with `useLiveQuery`.
 */
export function PowerSyncProvider({ children }: PropsWithChildren) {
  const userId = useAuth((state) => state.user?.id);
  const sesiServer = useAuth((state) => state.sesiServer);

  useEffect(() => {
    secureStore.set('dorirur.feature.usePowerSync', '1').catch(() => {});
  }, []);

  useEffect(() => {
    if (!userId || !sesiServer) return;
    let ended = false;
    // Connecting loads the sync client, which is large: the first screen comes first.
    whenIdle(() => {
      if (!ended) connectPowerSync().catch((failure: unknown) => log.error('PowerSync connect failed', failure));
    });
    return () => {
      ended = true;
      // It only fails for a replica that never opened.
      disconnectPowerSync().catch(() => {});
    };
  }, [userId, sesiServer]);

  return children;
}
