import { useMemo } from 'react';

import { useKatalogJtm } from '@/features/aset-jtm/data/lines';
import { useAuth } from '@/shared/auth/store';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';

import { sumberTujuanJaringan, type TempatTujuan, type TujuanSesi } from '../aturan/tujuan';

/**
 * What a patrol in this area may be aimed at. Without an area, all that the account works with; without `denganMaster`, only
 * the segments that are drawn.
 */
export function useSumberTujuan(
  { up3 = null, ulp = null }: Partial<Pick<TujuanSesi, 'up3' | 'ulp'>> = {},
  { denganMaster = true } = {},
): TempatTujuan[] {
  const { katalog } = useKatalogJtm();
  const master = isiDaftar(useMasterPenyulang().data?.penyulang);
  const user = useAuth((state) => state.user);
  return useMemo(() => {
    const akun = { role: user?.role ?? null, up3: user?.up3 ?? null, ulp: user?.ulp ?? null };
    return sumberTujuanJaringan(katalog, denganMaster ? master : [], ulp ? { up3, ulp } : null, akun);
  }, [katalog, master, denganMaster, user, up3, ulp]);
}
