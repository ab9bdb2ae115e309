import type { Palet } from '@/shared/ui/palet';

interface WarnaKartu {
  latar: string;
  garis: string;
  teks: string;
}

const PERUNGGU = {
  terang: { latar: '#FFF7ED', garis: '#FED7AA', teks: '#9A3412' },
  gelap: { latar: '#36261b', garis: '#6b3d22', teks: '#fdba74' },
} as const;

/** Gold, silver and bronze. */
export function warnaPodium({ kuning, abu, pendingTeks, kontrol, sekunder, skema }: Palet): WarnaKartu[] {
  return [
    { latar: kuning[50], garis: kuning[200], teks: pendingTeks },
    { latar: abu[100], garis: kontrol, teks: sekunder },
    PERUNGGU[skema],
  ];
}

/** On a photo, so they are the same in both themes. */
export const WARNA_EKSEKUSI_POIN = new Map([
  ['PANGKAS', { teks: '#065F46', latar: '#D1FAE5' }],
  ['TEBANG', { teks: '#9A3412', latar: '#FFEDD5' }],
]);

export const LATAR_POIN = 'rgba(17,24,39,0.78)';
