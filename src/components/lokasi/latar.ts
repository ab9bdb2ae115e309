import type { Palet } from '@/shared/ui/palet';

/** Behind what floats over a map: opaque enough to be read in the sun. */
export const latarMengambang = ({ gelap, kaca }: Palet): string => (gelap ? kaca : 'rgba(255, 255, 255, 0.95)');
