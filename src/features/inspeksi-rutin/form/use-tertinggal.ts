import { useQuery } from '@tanstack/react-query';

import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { TANPA_MENUNGGU } from '@/shared/network/net';

import { judulDraf } from './draf';
import type { Sasaran } from './sasaran';

/**
 * Whether the app has ended while a result of this session was being entered. Only the session's own form offers it again, and
 * nobody opens that once the session is over. It is looked up each time `aktif` becomes true.
 */
export function useHasilTertinggal(milik: Pick<Sasaran, 'jenis' | 'sesiId'>, aktif: boolean): boolean {
  const userId = useAuth((state) => state.user?.id);
  const judul = judulDraf(milik);
  const { data = false, isFetching } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['inspeksi-rutin', 'hasil-tertinggal', userId, judul],
    queryFn: async () => (await formDraft.list('hasil-patroli', userId)).some(({ title }) => title === judul),
    enabled: aktif,
    staleTime: 0,
  });
  // The last answer may be from before that result was saved.
  return data && !isFetching;
}
