import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';

import { useAuth } from '@/shared/auth/store';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { TANPA_MENUNGGU } from '@/shared/network/net';

import { isModulWo } from '../jenis';
import { QK_WORK_ORDER } from './kunci';

const TIDAK_ADA: never[] = [];

/** What `baca` finds of the signed-in user's reports in the outbox, read anew whenever one of them changes. */
export function useIkutiOutbox<Isi>(nama: string, baca: (userId: string) => Promise<Isi[]>): readonly Isi[] {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const { data = TIDAK_ADA, refetch } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: [...QK_WORK_ORDER.semua, nama, userId],
    queryFn: () => baca(userId),
    enabled: userId !== '',
    staleTime: 0,
  });
  useEffect(
    () =>
      onRecordChanged(({ resourceType }) => {
        if (isModulWo(resourceType)) void refetch();
      }),
    [refetch],
  );
  return data;
}
