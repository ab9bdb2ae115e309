import { router } from 'expo-router';
import { memo } from 'react';

import { useJumlahNotifikasi } from '@/features/notifikasi/data';
import { useTerhubung } from '@/shared/network/net';
import { useSyncPendingCount } from '@/shared/sync/pending-count';

import { useSapaan } from '../../use-sapaan';
import { TopBar } from './TopBar';

const bukaNotifikasi = () => router.push('/notifikasi');

const bukaStatusSinkron = () => router.push('/powersync');

/** The top bar as the first screen has it: it watches the network, the queues and the inbox. */
export const TopBarBeranda = memo(function TopBarBeranda(pengguna: { userName: string; userMeta?: string }) {
  const greeting = useSapaan();
  const online = useTerhubung();
  const counts = useSyncPendingCount();
  const notifCount = useJumlahNotifikasi();
  return (
    <TopBar
      {...pengguna}
      greeting={greeting}
      satuBarisMeta
      onSyncPress={bukaStatusSinkron}
      // Counts that were never read are zeros, which the button would call "Semua tersinkron".
      syncCounts={counts.milik === null ? undefined : counts}
      online={online}
      onNotifPress={bukaNotifikasi}
      notifCount={notifCount}
    />
  );
});
