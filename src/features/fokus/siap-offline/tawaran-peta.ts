import { useAuth } from '@/shared/auth/store';
import { useOfflineMapDownload, useOfflineMapStatus } from '@/shared/map/offline/bundel-hooks';
import { useSaklar } from '@/shared/secure/use-setelan';

const kunciNanti = (userId: string) => `dorirur.fokus.petaNanti.${userId}`;
const MB = 1024 * 1024;

export interface TawaranPetaOffline {
  tampil: boolean;
  mengunduh: boolean;
  /** The progress of the phase that is running. */
  persen: number | null;
  galat: string | null;
  ukuranMb: number | null;
  unduh: () => Promise<void>;
  /** The user doesn't want to be asked again. */
  nanti: () => void;
}

/** Offers the map of the user's region once, while the phone has none or that of another unit. */
export function useTawaranPetaOffline(): TawaranPetaOffline {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const [ditunda = true, tunda] = useSaklar(kunciNanti(userId));
  const { server, local, isUnitLain, isReady, refetchLocal } = useOfflineMapStatus();
  const { downloading, progress, error, start } = useOfflineMapDownload();

  return {
    tampil: downloading || (!ditunda && isReady && !!server && (!local || isUnitLain)),
    mengunduh: downloading,
    persen: downloading && progress && 'pct' in progress ? progress.pct : null,
    galat: error,
    ukuranMb: server ? Math.round(server.sizeBytes / MB) : null,
    async unduh() {
      if (!server) return;
      await start(server);
      await refetchLocal();
    },
    nanti: () => tunda(true),
  };
}
