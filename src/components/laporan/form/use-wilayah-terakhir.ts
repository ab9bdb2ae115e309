import { useEffect, useMemo, useState } from 'react';

import type { Form } from '@/shared/form/form';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';
import { barisUnit, segmenTerdaftar } from '@/shared/wilayah/segmen';
import type { WilayahEntry, WilayahMemory } from '@/shared/wilayah/wilayah-memory';

import { useScopeForm } from './use-scope-form';
import { batasUlp, tingkatMilikSendiri, type Wilayah } from './wilayah';

/**
 * Returns the user's last areas, without those of a unit that the form isn't for, and without those that the office has
 * renamed, moved or removed since.
 */
export function useWilayahTerakhir(memory: WilayahMemory, form: Form<Pick<Wilayah, 'up3' | 'ulp'>>): WilayahEntry[] {
  const { userId } = form;
  const scope = useScopeForm(form);
  const [semua, setSemua] = useState<readonly WilayahEntry[]>([]);
  useEffect(() => void memory.list(userId).then(setSemua), [memory, userId]);

  const { data, isLoading } = useMasterPenyulang();
  const master = isiDaftar(data?.penyulang);
  const terdaftar = useMemo(() => {
    if (isLoading) return [];
    // On a shared phone the master data may still be those of a colleague's region, which can't tell.
    const { userUp3Key: up3 } = scope;
    const dikenal = up3 ? barisUnit(master, { up3, ulp: batasUlp(scope) }) : master[0];
    return dikenal ? semua.filter((wilayah) => segmenTerdaftar(master, wilayah)) : semua;
  }, [isLoading, master, semua, scope]);

  return terdaftar.filter((wilayah) => {
    if (scope.isAdmin || !scope.userUp3Key) return true;
    const sendiri = tingkatMilikSendiri({ ...wilayah, subUlp: '' }, scope);
    return scope.isUp3Level || !scope.userUlpKey ? sendiri.up3 : sendiri.ulp;
  });
}
