import { HITAM, PUTIH } from '@/shared/ui/warna';

/** A camera looks the same in both themes: dark around the picture, amber for what is switched on. */
export const WARNA_KAMERA = {
  latar: HITAM,
  teks: PUTIH,
  teksLembut: '#E2E8F0',
  aktif: '#FBBF24',
  teksDiAktif: '#111827',
  tintAktif: 'rgba(251, 191, 36, 0.16)',
  tombol: 'rgba(255, 255, 255, 0.14)',
  tombolDiFoto: 'rgba(51, 65, 85, 0.8)',
  pil: 'rgba(0, 0, 0, 0.65)',
  tirai: 'rgba(0, 0, 0, 0.5)',
  garisLevel: 'rgba(255, 255, 255, 0.7)',
  rata: '#22C55E',
  teksDiRata: '#052E16',
  terkunci: '#10B981',
  pilTerkunci: 'rgba(16, 185, 129, 0.7)',
  tanda: '#DC2626',
  isiTanda: 'rgba(255, 255, 255, 0.2)',
  tintGagal: 'rgba(220, 38, 38, 0.22)',
  teksGagal: '#FECACA',
  biru: '#60A5FA',
} as const;

/** The shutter's disc, from white at 0 to red at 1. */
export function warnaCakram(sibuk: number): string {
  'worklet';
  const sisa = Math.round(255 - 217 * sibuk);
  return `rgb(255, ${sisa}, ${sisa})`;
}
