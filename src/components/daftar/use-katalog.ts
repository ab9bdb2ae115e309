import { keepPreviousData, useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';

import { useTerhubung } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

/** A page of a register that only the server has. */
export interface HalamanKatalog<Baris> {
  total: number;
  count: number;
  offset: number;
  rows: Baris[];
}

interface Katalog<Saringan, Baris, Ringkasan> {
  /** Begins the keys of its queries. */
  kunci: string;
  daftar: (saringan: Saringan, halaman: { limit: number; offset: number }) => Promise<HalamanKatalog<Baris>>;
  ringkasan: (saringan: Saringan) => Promise<Ringkasan>;
}

const PER_HALAMAN = 200;

/** Where the next page begins; undefined after the last one. */
export function offsetBerikutnya({ total, count, offset }: HalamanKatalog<unknown>): number | undefined {
  const berikut = offset + count;
  return count > 0 && berikut < total ? berikut : undefined;
}

/** The rows of all pages. One that two pages have, because the register changed between them, stands once. */
export function gabungHalaman<Baris extends { id: string }>(halaman: readonly HalamanKatalog<Baris>[]): Baris[] {
  const perId = new Map<string, Baris>();
  for (const { rows } of halaman) for (const baris of rows) if (!perId.has(baris.id)) perId.set(baris.id, baris);
  return [...perId.values()];
}

/**
 * Reads a register page by page, with its summary, while there is a connection. The answers to the former filter stay only
 * while those to the new one are on their way. `katalog` must be a constant.
 */
export function useKatalog<Saringan, Baris extends { id: string }, Ringkasan>(
  katalog: Katalog<Saringan, Baris, Ringkasan>,
  saringan: Saringan,
) {
  const bersama = { enabled: useTerhubung(), staleTime: MINUTE_MS, retry: 1 };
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
  const halaman = sah(daftarQ) ? daftarQ.data?.pages : undefined;
  const rows = useMemo(() => gabungHalaman(halaman ?? []), [halaman]);
  return {
    daftarQ,
    rows,
    total: halaman?.[0]?.total ?? 0,
    ada: halaman !== undefined,
    ringkasan: sah(ringkasanQ) ? ringkasanQ.data : undefined,
    muatUlang: async () => {
      const [daftar, ringkasan] = await Promise.all([daftarQ.refetch(), ringkasanQ.refetch()]);
      const galat = daftar.error ?? ringkasan.error;
      if (galat) throw galat;
    },
  };
}

/** Old answers under a new filter would pass for its own once nothing is on its way any more. */
const sah = ({
  isPlaceholderData,
  isFetching,
  isPaused,
}: Record<'isPlaceholderData' | 'isFetching' | 'isPaused', boolean>) => !isPlaceholderData || (isFetching && !isPaused);
