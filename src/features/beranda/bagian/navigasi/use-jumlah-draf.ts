import { useQuery } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

import { countGlobalDrafts } from '@/shared/form/draft-list';
import { TANPA_MENUNGGU } from '@/shared/network/net';

/** Counts the drafts when the screen gets the focus, and when the draft list closes, where they can be deleted. */
export function useJumlahDraf(userId: string | null, daftarTerbuka: boolean): number {
  const { data = 0, refetch } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['draf', userId, 'jumlah'],
    queryFn: () => countGlobalDrafts(userId),
    staleTime: 0,
  });
  useFocusEffect(
    useCallback(() => {
      if (!daftarTerbuka) void refetch();
    }, [refetch, daftarTerbuka]),
  );
  return data;
}
