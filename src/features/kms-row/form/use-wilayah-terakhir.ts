import { useEffect, useState } from 'react';

import { tingkatMilikSendiri } from '@/components/laporan/form/wilayah';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import type { WilayahEntry } from '@/shared/wilayah/wilayah-memory';

import { kmsWilayahMemory } from '../data';

/** The user's last segments, less those of a unit that they no longer report for. */
export function useWilayahTerakhir(userId: string | undefined): WilayahEntry[] {
  const scope = useUlpScope();
  const [semua, setSemua] = useState<readonly WilayahEntry[]>([]);
  useEffect(() => void kmsWilayahMemory.list(userId).then(setSemua), [userId]);
  return semua.filter((wilayah) => {
    if (scope.isAdmin || !scope.userUp3Key) return true;
    const sendiri = tingkatMilikSendiri({ ...wilayah, subUlp: '' }, scope);
    return scope.isUp3Level || !scope.userUlpKey ? sendiri.up3 : sendiri.ulp;
  });
}
