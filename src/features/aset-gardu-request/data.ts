import { useQueries, useQuery } from '@tanstack/react-query';
import { useCallback, useLayoutEffect, useMemo, useRef } from 'react';

import { useVersiRekaman } from '@/shared/laporan/antrean-rekaman';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import { bacaUntukForm } from '@/shared/laporan/baca-terbaru';
import { useOfflineFirst, type OfflineFirst } from '@/shared/laporan/use-offline-first';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { ruteModul } from '@/shared/schemas/modul';
import { MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';
import type { PlainObject } from '@/shared/util/json';

import { pengajuanApi, type ParamsPengajuan } from './api';
import type { ModePengajuan } from './aturan/model';
import { BATAS_PENGAJUAN } from './aturan/rekap';
import { serahkanKeForm, tanpaKirimanFoto } from './form/foto-menyusul';
import { bacaFotoTertinggal, fotoBelumSampai } from './form/foto-tertinggal';
import { MODUL_BY_MODE } from './ragam';
import { bacaPengajuan, type AsetGarduRequest } from './rekaman';

const kunciDaftar = (mode: ModePengajuan, params: ParamsPengajuan) => [ruteModul(MODUL_BY_MODE[mode]), 'list', params];

/** The requests of one kind, in the server's order. */
export function useListAsetGarduRequests(
  mode: ModePengajuan,
  params: ParamsPengajuan = {},
  { enabled = true }: { enabled?: boolean } = {},
) {
  return useQuery({
    queryKey: kunciDaftar(mode, params),
    queryFn: () => pengajuanApi.list(mode, params),
    staleTime: 30 * SECOND_MS,
    structuralSharing: false,
    enabled,
  });
}

const SEMUA_PENGAJUAN = { limit: BATAS_PENGAJUAN };

/**
 * The requests of one kind, for those who decide on them. The server cuts a list that is asked for without a limit. It is then read
 * whole, or an old request that still waits would never be seen.
 */
export function useAntreanPengajuan(mode: ModePengajuan) {
  const awal = useListAsetGarduRequests(mode);
  const terpotong = awal.data !== undefined && awal.data.request.length < awal.data.total;
  const semua = useListAsetGarduRequests(mode, SEMUA_PENGAJUAN, { enabled: terpotong });
  return terpotong && semua.data ? semua : awal;
}

/** One request, as the phone knows it. One that still waits in the outbox is there too. */
export function useAsetGarduRequestDetail(
  mode: ModePengajuan,
  id: string,
): Omit<OfflineFirst<PlainObject>, 'data'> & { data: AsetGarduRequest | null } {
  const bacaan = useOfflineFirst({
    kind: MODUL_BY_MODE[mode],
    resourceId: id,
    httpFetch: () => pengajuanApi.get(mode, id),
  });
  const data = useMemo(() => (bacaan.data ? bacaPengajuan(bacaan.data) : null), [bacaan.data]);
  return { ...bacaan, data };
}

/** The photos of a request that are only on this phone, as the request's own screen shows them. */
export function useFotoBelumSampai(mode: ModePengajuan, { id, eviden }: AsetGarduRequest) {
  const versi = useVersiRekaman(MODUL_BY_MODE[mode]);
  return useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['foto-pengajuan-gardu', id, eviden, versi],
    queryFn: () => fotoBelumSampai({ id, eviden }),
    gcTime: 0,
  }).data;
}

/**
 * A request as the form takes it: once, and only the newest that can be had. A read that goes on later would change the
 * record behind what the user types. Until `lepasFoto` is called or the screen goes, the form alone sends the request's photos.
 */
export function useMuatPengajuan(mode: ModePengajuan, id: string) {
  const lepas = useRef(() => {});
  useLayoutEffect(() => {
    lepas.current = serahkanKeForm(mode, id);
    return lepas.current;
  }, [mode, id]);
  const lepasFoto = useCallback(() => lepas.current(), []);
  const {
    data: hasil,
    isFetching,
    refetch,
  } = useQuery({
    ...TANPA_MENUNGGU,
    // Apart from the lists, which are read again after each accepted change.
    queryKey: ['isian-pengajuan-gardu', mode, id],
    queryFn: async ({ signal }) => {
      const get = (satu: string) => pengajuanApi.get(mode, satu);
      await tanpaKirimanFoto(id);
      const cukup = ({ data }: HasilBaca<PlainObject>) => Promise.resolve(data !== undefined);
      const { data } = await bacaUntukForm({ modul: MODUL_BY_MODE[mode], get }, id, { signal, cukup });
      return { data, fotoTertinggal: await bacaFotoTertinggal(id, data && bacaPengajuan(data).eviden) };
    },
    gcTime: 0,
    staleTime: Infinity,
    retry: false,
  });
  const asli = hasil?.data;
  const pengajuan = useMemo(() => (asli ? bacaPengajuan(asli) : null), [asli]);
  return { asli, pengajuan, fotoTertinggal: hasil?.fotoTertinggal, lepasFoto, memuat: isFetching, cobaLagi: refetch };
}

const MENUNGGU = [
  { mode: 'create', status: 'PENDING' },
  { mode: 'create', status: 'REVISION' },
  { mode: 'update', status: 'PENDING' },
  { mode: 'update', status: 'REVISION' },
] as const;

/**
 * How many requests of each kind wait for an approver. A count that can't be read is 0.
 * @public The app itself doesn't call it.
 */
export function useAsetGarduRequestCounts(enabled = true) {
  return useQueries({
    queries: MENUNGGU.map(({ mode, status }) => {
      const params = { status, limit: 1 };
      return {
        queryKey: [...kunciDaftar(mode, params), 'count'],
        queryFn: async () => (await pengajuanApi.list(mode, params)).total,
        staleTime: MINUTE_MS,
        refetchInterval: MINUTE_MS,
        enabled,
      };
    }),
    combine: (kueri) => {
      const [baru = 0, baruRevisi = 0, ubah = 0, ubahRevisi = 0] = kueri.map(({ data }) => data);
      const [create, update] = [baru + baruRevisi, ubah + ubahRevisi];
      return { create, update, total: create + update, isLoading: kueri.some(({ isLoading }) => isLoading) };
    },
  });
}
