import type { TingkatUkur } from '@/features/inspeksi-rutin/aturan/ukur';

/** Fills the lit part of the level scale, under white text. */
export const ISI_TINGKAT: Readonly<Record<'terang' | 'gelap', Readonly<Record<TingkatUkur, string>>>> = {
  terang: { NORMAL: '#047857', WASPADA: '#B45309', KRITIS: '#DC2626' },
  gelap: { NORMAL: '#1b7f4e', WASPADA: '#a8600f', KRITIS: '#c9382e' },
};

/** The substations on the map that the form opens. */
export const WARNA_PETA_GARDU = '#7C3AED';

/** The colours of an inspection's result. */
export const WARNA_STATUS = { BAIK: '#15803D', TEMUAN: '#B45309', DIBATALKAN: '#64748B' } as const;
export const WARNA_SUSULAN = WARNA_STATUS.TEMUAN;
export const WARNA_TIDAK_ADA = WARNA_STATUS.DIBATALKAN;
