import { hslKeHex } from '@/features/aset-jtm/warna';

import type { StatusPemetaan } from './aturan';

export const WARNA_PEMETAAN: Readonly<Record<StatusPemetaan, string>> = {
  LENGKAP: '#16A34A',
  SEBAGIAN: '#D97706',
  BELUM: '#9CA3AF',
};

/** Stepping around the colour wheel by this angle keeps neighbours far apart. */
const SUDUT_EMAS = 137.508;

/** The colour of a conductor, by its rank from 0. */
export const warnaKonduktor = (i: number): string =>
  hslKeHex(Math.round((210 + SUDUT_EMAS * i) % 360), 62, i % 2 === 0 ? 52 : 42);
