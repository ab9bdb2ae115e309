import { useMemo } from 'react';

import { useKatalogJtm } from '@/features/aset-jtm/data/lines';
import { useAuth } from '@/shared/auth/store';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';

import { segmenMasterWilayah, semestaSegmen, type SegmenSemesta } from '../aturan/segmen';

/**
 * Every segment of the user's area, drawn or not. Undefined while one of its two sources is still read: a drawn segment
 * has another id than the same one in the master data, so half of them would count as never patrolled.
 */
export function useSemestaSegmen(): readonly SegmenSemesta[] | undefined {
  const { katalog, isLoading: katalogMemuat } = useKatalogJtm();
  const { data, isLoading: masterMemuat } = useMasterPenyulang();
  const memuat = katalogMemuat || masterMemuat;
  const master = isiDaftar(data?.penyulang);
  const role = useAuth((state) => state.user?.role ?? null);
  const up3 = useAuth((state) => state.user?.up3 ?? null);
  const ulp = useAuth((state) => state.user?.ulp ?? null);
  return useMemo(
    () => (memuat ? undefined : semestaSegmen(katalog, segmenMasterWilayah(master, { role, up3, ulp }))),
    [memuat, katalog, master, role, up3, ulp],
  );
}
