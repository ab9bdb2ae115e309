import { useAuth } from '@/shared/auth/store';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import type { Form } from '@/shared/form/form';
import { usePrefill } from '@/shared/form/use-form';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar, rapi } from '@/shared/master/saring';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { barisUnit } from '@/shared/wilayah/segmen';

import { batasUlp, type Wilayah } from './wilayah';

/** Starts a new form in the user's own units, written as the master data writes them so that its pickers go on from there. */
export function useUnitSendiri(
  form: Form<Pick<Wilayah, 'up3' | 'ulp'> & Partial<Wilayah>>,
  { denganSubUlp = false } = {},
): void {
  const scope = useUlpScope();
  const subUlpAkun = useAuth(({ user }) => rapi(user?.subUlp));
  const ulp = batasUlp(scope);
  const baris = barisUnit(isiDaftar(useMasterPenyulang().data?.penyulang), { up3: scope.userUp3Key, ulp });

  usePrefill(form, baris, (unit, lama) => {
    const baru = lama.up3 ? {} : { up3: rapi(unit.up3), ulp: ulp ? rapi(unit.ulp) : '' };
    const diUlpSendiri = kunciWilayah(baru.ulp ?? lama.ulp, 'ULP') === ulp;
    return denganSubUlp && diUlpSendiri && !lama.subUlp ? { ...baru, subUlp: subUlpAkun } : baru;
  });
}
