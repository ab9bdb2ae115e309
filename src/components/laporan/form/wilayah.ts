import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import type { UlpScope } from '@/shared/wilayah/scope';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';

/** The area of a form. The sub-ULP stays empty in one that doesn't ask for it. */
export interface Wilayah extends SegmenWilayah {
  subUlp: string;
}

export const WILAYAH_KOSONG: Wilayah = { up3: '', ulp: '', subUlp: '', penyulang: '', zona: '', segmen: '' };

/** From the top down. */
export const TINGKAT = ['up3', 'ulp', 'penyulang', 'zona', 'segmen'] as const;
export type Tingkat = (typeof TINGKAT)[number];

export function segmenDari({ up3, ulp, penyulang, zona, segmen }: SegmenWilayah): SegmenWilayah {
  return { up3, ulp, penyulang, zona, segmen };
}

const seUlp = (a: string, b: string) => kunciWilayah(a, 'ULP') === kunciWilayah(b, 'ULP');

/** Takes a whole area over. A sub-ULP belongs to its ULP, and goes when that changes. */
export function terapkanWilayah(lama: Wilayah, baru: SegmenWilayah): Wilayah {
  return { ...segmenDari(baru), subUlp: seUlp(lama.ulp, baru.ulp) ? lama.subUlp : '' };
}

/** Another choice at one level empties the levels under it. */
export function pilihTingkat(lama: Wilayah, tingkat: Tingkat, nilai: string): Partial<Wilayah> {
  if (lama[tingkat] === nilai) return {};
  const baru = { ...segmenDari(lama), [tingkat]: nilai };
  for (const bawah of TINGKAT.slice(TINGKAT.indexOf(tingkat) + 1)) baru[bawah] = '';
  return terapkanWilayah(lama, baru);
}

/** The levels that are the user's own unit, outside of which the server takes no report from them. */
export function tingkatMilikSendiri({ up3, ulp, subUlp }: Wilayah, scope: UlpScope) {
  const up3Sendiri = !scope.isAdmin && up3 !== '' && kunciWilayah(up3, 'UP3') === scope.userUp3Key;
  const ulpSendiri = !scope.isUp3Level && ulp !== '' && kunciWilayah(ulp, 'ULP') === scope.userUlpKey;
  const subUlpSendiri = scope.isSubUlpLevel && kunciWilayah(subUlp, 'SUB ULP') === scope.userSubUlpKey;
  return { up3: up3Sendiri, ulp: up3Sendiri && ulpSendiri, subUlp: subUlpSendiri };
}

/** The ULP to which searches are limited; null for a user who works for several. */
export const batasUlp = (scope: UlpScope): string | null => (scope.isUp3Level ? null : scope.userUlpKey || null);
