import type { FastDevice } from '@/platform/fast-camera/types';
import type { ImageSize } from '@/platform/image-editor/types';
import { PIKSEL_TANGKAPAN_MAKS, PIKSEL_TANGKAPAN_RINGAN, pilihUkuranTangkapan } from '@/shared/media/rencana-foto';
import { log } from '@/shared/monitoring/log';

export type ModeTangkap = 'ocr' | 'ringan' | 'biasa';

const CADANGAN: Record<ModeTangkap, ImageSize> = {
  ocr: { width: 1200, height: 1600 },
  ringan: { width: 1536, height: 2048 },
  biasa: { width: 1944, height: 2592 },
};

/** The largest of a camera's sizes that the phone can handle; null when none is 4:3. */
export function ukuranTerbaik(daftar: readonly string[], mode: 'ringan' | 'biasa'): string | null {
  return pilihUkuranTangkapan(daftar, mode === 'ringan' ? PIKSEL_TANGKAPAN_RINGAN : PIKSEL_TANGKAPAN_MAKS);
}

/** What the fast camera is asked for, upright. */
export function resolusiFoto(device: FastDevice | undefined, mode: ModeTangkap): ImageSize {
  if (mode === 'ocr' || !device) return CADANGAN[mode];
  try {
    const daftar = device
      .getSupportedResolutions('photo')
      .map(({ width, height }) => `${Math.round(width)}x${Math.round(height)}`);
    const sisi = ukuranTerbaik(daftar, mode)?.split('x').map(Number);
    if (sisi) return { width: Math.min(...sisi), height: Math.max(...sisi) };
  } catch (err) {
    log.warn('[kamera] daftar resolusi tidak terbaca', { err });
  }
  return CADANGAN[mode];
}
