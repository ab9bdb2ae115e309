import { useEffect, useState } from 'react';

import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import type { WilayahEntry, WilayahMemory } from '@/shared/wilayah/wilayah-memory';

import { tingkatMilikSendiri } from './wilayah';

/** Returns the user's last areas, without those of a unit that they no longer report for. */
export function useWilayahTerakhir(memory: WilayahMemory, userId: string | undefined): WilayahEntry[] {
  const scope = useUlpScope();
  const [semua, setSemua] = useState<readonly WilayahEntry[]>([]);
  useEffect(() => void memory.list(userId).then(setSemua), [memory, userId]);
  return semua.filter((wilayah) => {
    if (scope.isAdmin || !scope.userUp3Key) return true;
    const sendiri = tingkatMilikSendiri({ ...wilayah, subUlp: '' }, scope);
    return scope.isUp3Level || !scope.userUlpKey ? sendiri.up3 : sendiri.ulp;
  });
}
