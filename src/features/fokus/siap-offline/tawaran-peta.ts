import { useQuery, useQueryClient } from '@tanstack/react-query';

import { keyValueStore } from '@/platform/key-value';
import { useAuth } from '@/shared/auth/store';
import { useOfflineMapDownload, useOfflineMapStatus } from '@/shared/map/offline/bundel-hooks';
import { TANPA_MENUNGGU } from '@/shared/network/net';

const kunciNanti = (userId: string) => `dorirur.fokus.petaNanti.${userId}`;
const MB = 1024 * 1024;

export interface TawaranPetaOffline {
  tampil: boolean;
  mengunduh: boolean;
  /** Of the phase that is running. */
  persen: number | null;
  galat: string | null;
  ukuranMb: number | null;
  unduh: () => Promise<void>;
  /** The user doesn't want to be asked again. */
  nanti: () => void;
}

/** Offers the map of the user's region once, while the phone has none. */
export function useTawaranPetaOffline(): TawaranPetaOffline {
  const client = useQueryClient();
  const userId = useAuth(({ user }) => user?.id ?? '');
  const queryKey = ['fokus-hp', 'peta-nanti', userId];
  const { data: ditunda = true } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey,
    queryFn: async () => (await keyValueStore.get(kunciNanti(userId)).catch(() => null)) === '1',
    enabled: userId !== '',
    staleTime: Infinity,
  });
  const { server, local, isReady, refetchLocal } = useOfflineMapStatus();
  const { downloading, progress, error, start } = useOfflineMapDownload();

  return {
    tampil: downloading || (!ditunda && isReady && !!server && !local),
    mengunduh: downloading,
    persen: downloading && progress && 'pct' in progress ? progress.pct : null,
    galat: error,
    ukuranMb: server ? Math.round(server.sizeBytes / MB) : null,
    async unduh() {
      if (!server) return;
      await start(server);
      await refetchLocal();
    },
    nanti() {
      client.setQueryData(queryKey, true);
      if (userId) keyValueStore.set(kunciNanti(userId), '1').catch(() => {});
    },
  };
}
