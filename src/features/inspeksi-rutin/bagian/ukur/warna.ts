import type { TingkatUkur } from '../../aturan/ukur';

/** Fills the lit part of the level scale, under white text. */
export const ISI_TINGKAT: Readonly<Record<'terang' | 'gelap', Readonly<Record<TingkatUkur, string>>>> = {
  terang: { NORMAL: '#047857', WASPADA: '#B45309', KRITIS: '#DC2626' },
  gelap: { NORMAL: '#1b7f4e', WASPADA: '#a8600f', KRITIS: '#c9382e' },
};
