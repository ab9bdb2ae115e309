import { PERIOD_OPTIONS } from '@/shared/dashboard/periode';
import { secureStore } from '@/shared/secure/storage';

import { MODUL_GALERI, SARINGAN_AWAL, type SaringanGaleri } from './saringan';

const KUNCI = { period: 'dorirur.galeri.period', modul: 'dorirur.galeri.modul', collage: 'dorirur.galeri.collage' };

/** The filters of the last visit. A stored value that isn't known gives the default. */
export async function bacaSaringan(): Promise<SaringanGaleri> {
  const [period, modul, collage] = await Promise.all([
    secureStore.get(KUNCI.period),
    secureStore.getJSON<unknown>(KUNCI.modul),
    secureStore.get(KUNCI.collage),
  ]);
  const dikenal = (kunci: unknown) => MODUL_GALERI.filter(({ key }) => key === kunci).map(({ key }) => key);
  return {
    period: PERIOD_OPTIONS.find(({ key }) => key === period)?.key ?? SARINGAN_AWAL.period,
    modul: Array.isArray(modul) ? [...new Set(modul.flatMap(dikenal))] : [],
    // "1" is from the time when collages were only on or off.
    collage: collage === 'hanya' ? 'hanya' : collage === 'ikut' || collage === '1' ? 'ikut' : 'tanpa',
  };
}

/** A choice that can't be stored still holds for this visit. */
export async function simpanSaringan({ period, modul, collage }: Partial<SaringanGaleri>): Promise<void> {
  await Promise.allSettled([
    period && secureStore.set(KUNCI.period, period),
    modul && secureStore.setJSON(KUNCI.modul, modul),
    collage && secureStore.set(KUNCI.collage, collage),
  ]);
}
