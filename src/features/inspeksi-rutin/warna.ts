import type { TingkatUkur } from './aturan/ukur';

type WarnaTingkat = Readonly<Record<TingkatUkur, string>>;

export const WARNA_TINGKAT: WarnaTingkat = { NORMAL: '#059669', WASPADA: '#B45309', KRITIS: '#DC2626' };
const WARNA_TINGKAT_GELAP: WarnaTingkat = { NORMAL: '#3fbf7f', WASPADA: '#f0a050', KRITIS: '#f0726a' };

export const warnaTingkat = (tingkat: TingkatUkur, gelap: boolean): string =>
  (gelap ? WARNA_TINGKAT_GELAP : WARNA_TINGKAT)[tingkat];
