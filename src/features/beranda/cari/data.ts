import { keepPreviousData, useQuery } from '@tanstack/react-query';

import { apiClient } from '@/shared/api/client';
import { bukanPesan } from '@/shared/api/daftar-jawaban';
import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';

import { bacaHasilCari } from './rekaman';

/** Shorter texts aren't searched on the server. */
export const KATA_MIN_CARI = 2;
const SEGAR_MS = 30_000;

/**
 * Asks the server for the records that match a text. A request whose text has changed is aborted, and until the next
 * answer the hits of the former text stay.
 */
export function useCariGlobal(teks: string, aktif = true) {
  const kata = teks.trim();
  const bisaTanya = useBisaTanya();
  return useQuery({
    queryKey: ['cari-global', kata],
    queryFn: async ({ signal }) =>
      bacaHasilCari(bukanPesan((await apiClient.get('/api/cari', { params: { q: kata }, signal })).data)),
    enabled: aktif && bisaTanya && kata.length >= KATA_MIN_CARI,
    staleTime: SEGAR_MS,
    retry: false,
    placeholderData: keepPreviousData,
  });
}
