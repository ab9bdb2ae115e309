import type { Palet } from '@/shared/ui/palet';

/** The dot and the label of a step in a report's history. */
export const WARNA_RIWAYAT = {
  biru: '#0066CC',
  abu: '#6B7280',
  kuning: '#F59E0B',
  jingga: '#D97706',
  hijau: '#16A34A',
  merah: '#DC2626',
  ungu: '#8B5CF6',
} as const;

/** The badge of what was sent without a signal. */
export const warnaViaOffline = (gelap: boolean) =>
  gelap ? { latar: 'rgba(139, 92, 246, 0.18)', teks: '#c4b5fd' } : { latar: '#F5F3FF', teks: '#7C3AED' };

export const TOMBOL_PERINGATAN_TERANG = '#F97316';

/** The ground of a label on a photo. */
export const LATAR_LABEL_FOTO = 'rgba(0, 0, 0, 0.55)';

/** The ground of the badge that a photo is still on its way. */
export const LATAR_ANTRE = 'rgba(180,83,9,0.85)';

export const TIRAI_MENU = 'rgba(0, 0, 0, 0.35)';

/** The orange of the network's registers, as a text, and as the ground and edge of a button. */
export function oranye({ gelap }: Palet) {
  return gelap
    ? { teks: '#fdba74', latar: '#3b2a1c', tepi: '#6b4423' }
    : { teks: '#C2410C', latar: '#FFF7ED', tepi: '#FED7AA' };
}
