import {
  infiniteQueryOptions,
  useInfiniteQuery,
  useQuery,
  useQueryClient,
  type QueryClient,
} from '@tanstack/react-query';
import { useEffect, useEffectEvent, useMemo, useRef, useState, useSyncExternalStore } from 'react';

import { QK_WORK_ORDER } from '@/features/work-order/data/kunci';
import { appState } from '@/platform/app-state';
import { deviceFacts } from '@/platform/device';
import { notifications } from '@/platform/notifications';
import { QK_NOTIFIKASI } from '@/shared/api/kunci-kueri';
import { useAuth } from '@/shared/auth/store';
import { failureText, log } from '@/shared/monitoring/log';
import { useTerhubung } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { notifikasiApi } from './api';
import { bawaLaporanDikembalikan } from './dikembalikan';
import {
  jumlahLencana,
  kursorBerikutnya,
  notifTerlihat,
  type KonteksPerangkat,
  type TindakanNotifikasi,
} from './rekaman';

const JUMLAH_SEGAR_MS = 30_000;
const JARAK_TANYA_MS = MINUTE_MS;
const TANPA_TINDAKAN: TindakanNotifikasi[] = [];

/** Without a known version, every notice of an update is shown. */
const konteksPerangkat = (): KonteksPerangkat => ({
  platform: 'android',
  versiTerpasang: deviceFacts().appVersion || null,
});

/** Notices are read only with a server session. */
export function usePenerima(): { userId: string; aktif: boolean } {
  const userId = useAuth((state) => state.user?.id ?? '');
  const sesiServer = useAuth((state) => state.sesiServer);
  return { userId, aktif: userId !== '' && sesiServer };
}

/** The bell and the inbox share this query, and differ only in when they want it. */
function kueriDaftar(client: QueryClient, userId: string) {
  return infiniteQueryOptions({
    queryKey: QK_NOTIFIKASI.daftar(userId),
    async queryFn({ pageParam, signal }) {
      const halaman = await notifikasiApi.daftar({ sebelum: pageParam });
      // A mark cancels this fetch, and its count must then not undo the mark's.
      const berlaku = pageParam === undefined && halaman.belumDibaca !== null && !signal.aborted;
      if (berlaku) client.setQueryData(QK_NOTIFIKASI.jumlah(userId), halaman.belumDibaca);
      if (pageParam === undefined)
        bawaLaporanDikembalikan(halaman.rows).catch((failure: unknown) =>
          log.warn('[notifikasi] laporan yang dikembalikan gagal disimpan', { err: failureText(failure) }),
        );
      return halaman;
    },
    initialPageParam: undefined as string | undefined,
    getNextPageParam: (halaman) => kursorBerikutnya(halaman),
    staleTime: MINUTE_MS,
    retry: 1,
  });
}

/** Asks again on each return to the app, and every minute while it is in front and connected. */
function useTanyaBerkala(aktif: boolean, refetch: () => unknown): void {
  const tanya = useEffectEvent(() => void refetch());
  const diDepan = useSyncExternalStore(appState.subscribe, appState.current) === 'active';
  const tersambung = useTerhubung();

  useEffect(() => (aktif ? appState.subscribe((keadaan) => keadaan === 'active' && tanya()) : undefined), [aktif]);
  useEffect(() => {
    if (!aktif || !diDepan || !tersambung) return;
    const berkala = setInterval(() => tanya(), JARAK_TANYA_MS);
    return () => clearInterval(berkala);
  }, [aktif, diDepan, tersambung]);
}

/** The number on the bell. It also keeps the badge on the launcher's icon. */
export function useJumlahNotifikasi(): number {
  const client = useQueryClient();
  const { userId, aktif } = usePenerima();
  const { data: jumlah, refetch } = useQuery({
    queryKey: QK_NOTIFIKASI.jumlah(userId),
    queryFn: () => notifikasiApi.jumlah(),
    enabled: aktif,
    staleTime: JUMLAH_SEGAR_MS,
    retry: 1,
  });
  useTanyaBerkala(aktif, refetch);
  // The list is needed only to find unread notices that this phone doesn't show.
  const { data } = useInfiniteQuery({ ...kueriDaftar(client, userId), enabled: aktif && (jumlah ?? 0) > 0 });

  const terakhir = useRef(jumlah);
  useEffect(() => {
    if (jumlah === undefined) return;
    if (jumlah > (terakhir.current ?? jumlah)) {
      void client.invalidateQueries({ queryKey: QK_NOTIFIKASI.daftar(userId) });
      // Most notices tell of new work, which the queue behind the bell must then have too.
      void client.invalidateQueries({ queryKey: QK_WORK_ORDER.semua });
    }
    terakhir.current = jumlah;
  }, [jumlah, client, userId]);

  const dimuat = data?.pages.flatMap((halaman) => halaman.rows) ?? [];
  const lencana = aktif && jumlah !== undefined ? jumlahLencana(jumlah, dimuat, konteksPerangkat()) : null;
  useEffect(() => {
    // Many launchers have no badges.
    if (lencana !== null) notifications.setBadge(lencana).catch(() => {});
  }, [lencana, jumlah]);
  return lencana ?? 0;
}

/** The loaded pages of the inbox, without the notices that don't concern this phone. */
export function useDaftarNotifikasi() {
  const client = useQueryClient();
  const { userId, aktif } = usePenerima();
  const kueri = useInfiniteQuery({ ...kueriDaftar(client, userId), enabled: aktif });
  const [menyegarkan, setMenyegarkan] = useState(false);

  const rows = useMemo(() => {
    const perangkat = konteksPerangkat();
    return kueri.data?.pages.flatMap((halaman) => halaman.rows).filter((n) => notifTerlihat(n, perangkat)) ?? [];
  }, [kueri.data]);

  const segarkan = useFungsiStabil(async () => {
    setMenyegarkan(true);
    await Promise.allSettled([
      kueri.refetch(),
      client.invalidateQueries({ queryKey: QK_NOTIFIKASI.jumlah(userId) }),
      client.invalidateQueries({ queryKey: QK_NOTIFIKASI.tindakan(userId) }),
    ]);
    setMenyegarkan(false);
  });

  // Asking for a page would cancel any fetch that is under way.
  const bisaMuatLagi = aktif && kueri.hasNextPage && kueri.fetchStatus === 'idle';
  const muatLagi = useFungsiStabil(() => {
    if (bisaMuatLagi) void kueri.fetchNextPage();
  });

  return {
    aktif,
    rows,
    adaBelumDibaca: rows.some((n) => !n.dibaca),
    isLoading: aktif && kueri.isLoading,
    isError: kueri.isError && rows.length === 0,
    /** A fetch has failed, and waits for the network to try again. */
    menungguJaringan: kueri.isPaused,
    menyegarkan: menyegarkan && !kueri.isPaused,
    segarkan,
    adaLagi: kueri.hasNextPage,
    bisaMuatLagi,
    memuatLagi: kueri.isFetchingNextPage,
    gagalMuatLagi: kueri.isFetchNextPageError,
    muatLagi,
  };
}

export type DaftarNotifikasi = ReturnType<typeof useDaftarNotifikasi>;

/** The work that waits for the user. Empty until it is loaded. */
export function useTindakanNotif(): TindakanNotifikasi[] {
  const { userId, aktif } = usePenerima();
  const { data = TANPA_TINDAKAN } = useQuery({
    queryKey: QK_NOTIFIKASI.tindakan(userId),
    queryFn: () => notifikasiApi.tindakan(),
    enabled: aktif,
    staleTime: MINUTE_MS,
    retry: 1,
  });
  return data;
}
