import { useQuery } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect } from 'react';

import { useAuth } from '@/shared/auth/store';
import { failureText, log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { TANPA_MENUNGGU } from '@/shared/network/net';

/** Something that the phone itself knows of a user's unsent work. */
export interface BacaanHp<Isi> {
  nama: string;
  /** When it rejects, what was read last stays. */
  baca: (userId: string) => Promise<Isi>;
}

/**
 * Reads drafts and queue again whenever the user comes back to the screen, and whenever a change is queued, sent or refused.
 * `bacaan` must be a constant.
 */
export function useKueriHp<Isi>({ nama, baca }: BacaanHp<Isi>) {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const kueri = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['fokus-hp', nama, userId],
    queryFn: () =>
      baca(userId).catch((galat: unknown) => {
        log.warn('[fokus] isi HP gagal dibaca', { nama, err: failureText(galat) });
        throw galat;
      }),
    enabled: userId !== '',
    staleTime: 0,
  });
  const { refetch } = kueri;
  const bacaLagi = useCallback(() => {
    if (userId) void refetch();
  }, [userId, refetch]);
  useFocusEffect(bacaLagi);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    // The outbox tells of each row of a batch at once, and one reading serves them all.
    const berhenti = onRecordChanged(() => {
      clearTimeout(timer);
      timer = setTimeout(bacaLagi);
    });
    return () => {
      clearTimeout(timer);
      berhenti();
    };
  }, [bacaLagi]);
  return kueri;
}

/** What `useKueriHp` has read. Undefined until the first read has ended. */
export const useBacaanHp = <Isi>(bacaan: BacaanHp<Isi>): Isi | undefined => useKueriHp(bacaan).data;
