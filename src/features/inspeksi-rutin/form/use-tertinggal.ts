import { useQuery } from '@tanstack/react-query';

import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { TANPA_MENUNGGU } from '@/shared/network/net';

import { drafMilik, judulDitinggal, judulDraf } from './draf';
import type { Sasaran } from './sasaran';

/**
 * Whether the app has ended while a result of this session was being entered. It belongs there, so whoever ends the session hears
 * of it first. It is looked up each time `aktif` becomes true.
 */
export function useHasilTertinggal(milik: Pick<Sasaran, 'jenis' | 'sesiId'>, aktif: boolean): boolean {
  const userId = useAuth((state) => state.user?.id);
  const { data = false, isFetching } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['inspeksi-rutin', 'hasil-tertinggal', userId, judulDraf(milik)],
    queryFn: async () => {
      const drafts = await formDraft.list('hasil-patroli', userId);
      return drafts.some(({ title }) => drafMilik(milik)(title));
    },
    enabled: aktif,
    staleTime: 0,
  });
  // The last answer may be from before that result was saved.
  return data && !isFetching;
}

/** Keeps such a result out of the next session's form: its officer was told of it, and has ended the session without it. */
export async function tinggalkanHasil(milik: Pick<Sasaran, 'jenis' | 'sesiId'>): Promise<void> {
  const userId = useAuth.getState().user?.id;
  const drafts = await formDraft.list('hasil-patroli', userId);
  const tertinggal = drafts.filter(({ title }) => title === judulDraf(milik));
  const title = judulDitinggal(milik);
  await Promise.all(tertinggal.map((draf) => formDraft.save('hasil-patroli', userId, { ...draf, title })));
}
