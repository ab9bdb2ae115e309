import { useMemo } from 'react';

import { useKatalogJtm } from '@/features/aset-jtm/data/lines';
import { useAuth } from '@/shared/auth/store';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';

import { segmenMasterWilayah, semestaSegmen, type SegmenSemesta } from '../aturan/segmen';

/** Every segment of the user's area, drawn or not. */
export function useSemestaSegmen(): readonly SegmenSemesta[] {
  const { katalog } = useKatalogJtm();
  const master = isiDaftar(useMasterPenyulang().data?.penyulang);
  const role = useAuth((state) => state.user?.role ?? null);
  const up3 = useAuth((state) => state.user?.up3 ?? null);
  const ulp = useAuth((state) => state.user?.ulp ?? null);
  return useMemo(
    () => semestaSegmen(katalog, segmenMasterWilayah(master, { role, up3, ulp })),
    [katalog, master, role, up3, ulp],
  );
}
