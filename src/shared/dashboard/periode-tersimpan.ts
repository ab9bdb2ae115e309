import { secureStore } from '@/shared/secure/storage';
import { isPlainObject } from '@/shared/util/json';

import { PERIOD_OPTIONS, type PilihanPeriode } from './periode';

/** Where a screen keeps its period: the chosen key, and as JSON the custom range. */
export interface KunciPeriode {
  period: string;
  kustom: string;
}

/** The choice of the last visit. What isn't stored, or isn't known to this version, is left out. */
export async function bacaPeriode({ period, kustom }: KunciPeriode): Promise<Partial<PilihanPeriode>> {
  const [key, rentang] = await Promise.all([secureStore.get(period), secureStore.getJSON<unknown>(kustom)]);
  const dikenal = key === 'CUSTOM' ? key : PERIOD_OPTIONS.find((opsi) => opsi.key === key)?.key;
  const { from, to } = isPlainObject(rentang) ? rentang : {};
  return {
    ...(dikenal && { key: dikenal }),
    ...(typeof from === 'string' && typeof to === 'string' && { kustom: { from, to } }),
  };
}

/** A choice that can't be stored still holds for this visit. */
export async function simpanPeriode(kunci: KunciPeriode, { key, kustom }: Partial<PilihanPeriode>): Promise<void> {
  await Promise.allSettled([
    key && secureStore.set(kunci.period, key),
    kustom && secureStore.setJSON(kunci.kustom, kustom),
  ]);
}
