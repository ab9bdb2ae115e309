import { useMemo } from 'react';

import { useKatalogJtm } from '@/features/aset-jtm/data/lines';
import { useAuth } from '@/shared/auth/store';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';

import { sumberTujuanJaringan, type TempatTujuan } from '../aturan/tujuan';

/** What a patrol in this area may be aimed at. Without an area, everything in the account's own. */
export function useSumberTujuan(up3: string | null, ulp: string | null): TempatTujuan[] {
  const { katalog } = useKatalogJtm();
  const master = isiDaftar(useMasterPenyulang().data?.penyulang);
  const user = useAuth((state) => state.user);
  return useMemo(() => {
    const akun = { role: user?.role ?? null, up3: user?.up3 ?? null, ulp: user?.ulp ?? null };
    return sumberTujuanJaringan(katalog, master, ulp ? { up3, ulp } : null, akun);
  }, [katalog, master, user, up3, ulp]);
}
