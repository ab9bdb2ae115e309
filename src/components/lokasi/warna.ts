import type { Palet } from '@/shared/ui/palet';

/** Behind what floats over a map: opaque enough to be read in the sun. */
export const latarMengambang = ({ gelap, kaca }: Palet): string => (gelap ? kaca : 'rgba(255, 255, 255, 0.95)');

export const latarAtribusi = ({ gelap }: Palet): string =>
  gelap ? 'rgba(21, 26, 33, 0.75)' : 'rgba(255, 255, 255, 0.75)';

/** A map's colours don't follow the theme, and neither does what stands on it. */
export const WARNA_PIN = '#DC2626';
export const BAYANGAN_PIN = 'rgba(15, 23, 42, 0.28)';

/** The dot under a lifted pin. Its light edge is for dark maps. */
export const TITIK_PUSAT = { isi: 'rgba(15, 23, 42, 0.55)', tepi: 'rgba(255, 255, 255, 0.7)' };
