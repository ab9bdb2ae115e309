/*
 * Joins the two master lists into one memoised object, which changes only when the data of either
 * does, and reports loading until both reads have left that state.
 */
import { useMemo } from 'react';

import { useMasterPenyulang, useMasterUnit } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';

import type { SumberWilayah } from '../../aturan/wilayah';

/** The units and feeders that the form's areas are chosen from. */
export function useSumberWilayah(): { sumber: SumberWilayah; memuat: boolean } {
  const unit = useMasterUnit();
  const penyulang = useMasterPenyulang();
  const sumber = useMemo(
    () => ({ unit: isiDaftar(unit.data?.unit), penyulang: isiDaftar(penyulang.data?.penyulang) }),
    [unit.data, penyulang.data],
  );
  return { sumber, memuat: unit.isLoading || penyulang.isLoading };
}
