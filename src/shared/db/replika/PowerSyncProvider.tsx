import { useEffect, type PropsWithChildren } from 'react';

import { useAuth } from '@/shared/auth/store';
import { whenIdle } from '@/shared/local-first/when-idle';
import { log } from '@/shared/monitoring/log';
import { secureStore } from '@/shared/secure/storage';

/** Brings the sync client, which is large: the first screen comes first. */
const loadReplica = () => import('../powersync');

async function connect(): Promise<void> {
  try {
    const { connectPowerSync } = await loadReplica();
    await connectPowerSync();
  } catch (failure) {
    log.error('PowerSync connect failed', failure);
  }
}

async function disconnect(): Promise<void> {
  try {
    const { disconnectPowerSync } = await loadReplica();
    await disconnectPowerSync();
  } catch {
    // What never opened isn't connected.
  }
}

/** Keeps the replica connected for as long as somebody has a server session. Its rows outlast a change of user. */
export function PowerSyncProvider({ children }: PropsWithChildren) {
  const userId = useAuth((state) => state.user?.id);
  const sesiServer = useAuth((state) => state.sesiServer);

  useEffect(() => {
    secureStore.set('dorirur.feature.usePowerSync', '1').catch(() => {});
  }, []);

  useEffect(() => {
    if (!userId || !sesiServer) return;
    let wanted = true;
    whenIdle(() => wanted && void connect());
    return () => {
      wanted = false;
      void disconnect();
    };
  }, [userId, sesiServer]);

  return children;
}
