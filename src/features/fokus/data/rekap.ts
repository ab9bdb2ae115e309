import { useQuery } from '@tanstack/react-query';

import { useAuth } from '@/shared/auth/store';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { fokusApi } from './api';
import { QK_REKAP_FOKUS } from './kunci';
import type { ItemRekap, TimRekap } from './rekaman';
import { useBolehBacaServer } from './use-sumber-tersimpan';

export type KeadaanRekap = 'memuat' | 'siap' | 'galat' | 'offline' | 'belumDidukung';

export interface HasilRekapHariIni {
  data: readonly ItemRekap[];
  tim: TimRekap | null;
  keadaan: KeadaanRekap;
  /** Is true also while a recap that is shown is read again. */
  isFetching: boolean;
  muatUlang: () => Promise<void>;
}

const KOSONG: readonly ItemRekap[] = [];

/** What the user, or the user's crew, has handed in on this day. Once it was read, it stays without a signal. */
export function useRekapHariIni(hariIni: string): HasilRekapHariIni {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const bolehBaca = useBolehBacaServer();
  const { data, isError, isFetching, refetch } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: [...QK_REKAP_FOKUS, userId, hariIni],
    queryFn: fokusApi.rekapHariIni,
    enabled: bolehBaca,
    staleTime: MINUTE_MS,
    retry: false,
    refetchOnReconnect: true,
  });
  const belumAda = !bolehBaca ? 'offline' : isError ? 'galat' : 'memuat';
  return {
    data: data?.items ?? KOSONG,
    tim: data?.tim ?? null,
    isFetching,
    keadaan: data === null ? 'belumDidukung' : data ? 'siap' : belumAda,
    muatUlang: useFungsiStabil(async () => {
      if (bolehBaca) await refetch();
    }),
  };
}
