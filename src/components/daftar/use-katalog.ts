import { keepPreviousData, useInfiniteQuery, useQuery, type UseQueryResult } from '@tanstack/react-query';
import { useMemo } from 'react';

import { isServersVerdict } from '@/shared/api/http';
import { TANPA_MENUNGGU, useTerhubung } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

import { gabungHalaman, offsetBerikutnya, type HalamanKatalog } from './katalog';

interface Katalog<Saringan, Baris, Ringkasan> {
  /** Begins the keys of its queries. */
  kunci: string;
  daftar: (saringan: Saringan, halaman: { limit: number; offset: number }) => Promise<HalamanKatalog<Baris>>;
  ringkasan: (saringan: Saringan) => Promise<Ringkasan>;
}

const PER_HALAMAN = 200;

/**
 * Reads a register page by page, with its summary, while there is a connection. The answers to the former filter stay only
 * while those to the new one are on their way. `katalog` must be a constant.
 */
export function useKatalog<Saringan, Baris extends { id: string }, Ringkasan>(
  katalog: Katalog<Saringan, Baris, Ringkasan>,
  saringan: Saringan,
) {
  const bersama = { ...TANPA_MENUNGGU, enabled: useTerhubung(), staleTime: MINUTE_MS, retry: 1 };
  const daftarQ = useInfiniteQuery({
    ...bersama,
    queryKey: [katalog.kunci, 'daftar', saringan],
    queryFn: ({ pageParam }) => katalog.daftar(saringan, { limit: PER_HALAMAN, offset: pageParam }),
    initialPageParam: 0,
    getNextPageParam: offsetBerikutnya,
    placeholderData: keepPreviousData,
  });
  const ringkasanQ = useQuery({
    ...bersama,
    queryKey: [katalog.kunci, 'ringkasan', saringan],
    queryFn: () => katalog.ringkasan(saringan),
    placeholderData: keepPreviousData,
  });
  const halaman = jawabanSaringan(daftarQ)?.pages;
  const rows = useMemo(() => gabungHalaman(halaman ?? []), [halaman]);
  return {
    daftarQ,
    rows,
    total: halaman?.[0]?.total ?? 0,
    ada: halaman !== undefined,
    ringkasan: jawabanSaringan(ringkasanQ),
    memuatRingkasan: ringkasanQ.isLoading,
    muatUlang: async () => {
      const [daftar, ringkasan] = await Promise.all([daftarQ.refetch(), ringkasanQ.refetch()]);
      const galat = daftar.error ?? ringkasan.error;
      if (galat) throw galat;
    },
  };
}

/**
 * One record of such a register. What was read before also shows without a connection, but not once the server has lost it. It is
 * read again when it is older than `staleTime`.
 */
export function useRekamanKatalog<Rekaman>(
  kunci: string,
  id: string,
  baca: () => Promise<Rekaman>,
  { staleTime = MINUTE_MS } = {},
) {
  const terhubung = useTerhubung();
  const kueri = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: [kunci, 'detail', id],
    queryFn: baca,
    enabled: id !== '' && terhubung,
    staleTime,
    retry: 1,
  });
  const { data, error, refetch, isLoading, isFetching, isRefetching, isRefetchError, dataUpdatedAt } = kueri;
  return {
    data: isServersVerdict(error, 404) ? undefined : data,
    error,
    refetch,
    isLoading,
    isFetching,
    isRefetching,
    isRefetchError,
    dataUpdatedAt,
  };
}

type Kueri<Jawaban> = Pick<UseQueryResult<Jawaban>, 'data' | 'isPlaceholderData' | 'isFetching'>;

/**
 * The answer of a query that keeps the former filter's data. Once nothing is on its way any more, old answers would pass
 * for those to the new filter.
 */
export function jawabanSaringan<Jawaban>(kueri: Kueri<Jawaban>): Jawaban | undefined {
  const { data, isPlaceholderData, isFetching } = kueri;
  return !isPlaceholderData || isFetching ? data : undefined;
}
