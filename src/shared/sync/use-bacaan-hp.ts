import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect } from 'react';

import { useAuth } from '@/shared/auth/store';
import { failureText, log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { TANPA_MENUNGGU } from '@/shared/network/net';

/** The first part of all readings' keys. What changes drafts while a screen with such readings stays in front outdates them by it. */
export const QK_BACAAN_HP = ['fokus-hp'];

/** Something that the phone itself knows of a user's unsent work. Each is a constant. */
export interface BacaanHp<Isi> {
  nama: string;
  /** When it rejects, what was read last stays. */
  baca: (userId: string) => Promise<Isi>;
}

/** Reads again whenever a change is queued, sent or refused. */
function useKueri<Isi>({ nama, baca }: BacaanHp<Isi>) {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const kueri = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: [...QK_BACAAN_HP, nama, userId],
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
  const client = useQueryClient();
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    // `refetch` would only join a first reading that is under way. Outdated, it is followed by another one (start/outdated-answers.ts).
    const bacaPerubahan = () => void client.invalidateQueries({ queryKey: [...QK_BACAAN_HP, nama, userId] });
    // The outbox tells of each row of a batch at once, and one reading serves them all.
    const berhenti = onRecordChanged(() => {
      clearTimeout(timer);
      timer = setTimeout(bacaPerubahan);
    });
    return () => {
      clearTimeout(timer);
      berhenti();
    };
  }, [client, nama, userId]);
  return { kueri, bacaLagi };
}

/** Follows what the outbox alone tells. Undefined until the first read has ended. */
export const useBacaanOutbox = <Isi>(bacaan: BacaanHp<Isi>): Isi | undefined => useKueri(bacaan).kueri.data;

/** For what the drafts tell too: it also reads again whenever the user comes back to the screen. */
export function useKueriHp<Isi>(bacaan: BacaanHp<Isi>) {
  const { kueri, bacaLagi } = useKueri(bacaan);
  useFocusEffect(bacaLagi);
  return kueri;
}

const KOSONG: never[] = [];

/** A list that was read. One without entries is always the same, so that what is made of it isn't worked out anew. */
export const atauKosong = <Satu>(daftar: Satu[] | undefined): Satu[] => (daftar?.length ? daftar : KOSONG);

/** What `useKueriHp` has read. Undefined until the first read has ended. */
export const useBacaanHp = <Isi>(bacaan: BacaanHp<Isi>): Isi | undefined => useKueriHp(bacaan).data;
