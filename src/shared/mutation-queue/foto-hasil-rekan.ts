import { photoIdentity } from '@/shared/offline/record-photos';
import type { PlainObject } from '@/shared/util/json';
import { daftarDari, daftarTeks, objekAtauKosong } from '@/shared/util/nilai';

/** The photos that an author keeps of a list, and those that others have added to it since he saw it. */
function denganFotoRekan(tetap: unknown, dilihat: unknown, kini: readonly string[]): string[] {
  const dikenal = [...daftarTeks(tetap), ...daftarTeks(dilihat)].map(photoIdentity);
  return [...daftarTeks(tetap), ...kini.filter((url) => !dikenal.includes(photoIdentity(url)))];
}

/**
 * The correction of a patrol's result with the photos that others have added to it since its author saw the result. The server
 * drops what a correction's lists don't name.
 */
export function denganFotoHasilRekan(koreksi: PlainObject, dilihat: PlainObject, hasil: PlainObject): PlainObject {
  const lengkap = { ...koreksi };
  if ('evidenUrls' in dilihat) {
    const diTemuan = daftarDari(hasil.temuan, ({ fotoEvidenUrls }) => daftarTeks(fotoEvidenUrls)).flat();
    // Both findings of a result name the same photos.
    lengkap.evidenUrls = denganFotoRekan(koreksi.evidenUrls, dilihat.evidenUrls, [...new Set(diTemuan)]);
  }
  if ('fotoUkurUrls' in dilihat) {
    const semula = objekAtauKosong(dilihat.fotoUkurUrls);
    const milik = (alat: string) =>
      daftarDari(hasil.pengukuran, (satu) => (satu.alat === alat ? daftarTeks(satu.fotoUrls) : null)).flat();
    const perAlat = Object.entries(objekAtauKosong(koreksi.fotoUkurUrls));
    lengkap.fotoUkurUrls = Object.fromEntries(
      perAlat.map(([alat, tetap]) => [alat, denganFotoRekan(tetap, semula[alat], milik(alat))]),
    );
  }
  return lengkap;
}
