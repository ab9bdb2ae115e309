import { loadFastCamera } from '@/platform/fast-camera';
import type { FastCamera } from '@/platform/fast-camera/types';
import { log } from '@/shared/monitoring/log';

/** For a build that must do without the fast camera. */
export const PAKSA_KAMERA_PLATFORM: boolean = false;

export type PilihanBackendKamera =
  | { backend: 'vision'; alasan: string; kameraCepat: FastCamera }
  | { backend: 'platform'; alasan: string };

// All of these last until the app is started again.
let visionGagalSesiIni = false;
/** Undefined until it was tried. */
let modulVision: FastCamera | null | undefined;
let barisTerakhir = '';

function muatModulVision(): FastCamera | null {
  if (modulVision !== undefined) return modulVision;
  try {
    modulVision = loadFastCamera();
  } catch (err) {
    modulVision = null;
    log.warn('[kamera] kamera cepat tidak bisa dimuat — pakai kamera platform', { err });
  }
  return modulVision;
}

function pilihBackendKamera(): PilihanBackendKamera {
  if (PAKSA_KAMERA_PLATFORM) return { backend: 'platform', alasan: 'dipaksa' };
  if (visionGagalSesiIni) return { backend: 'platform', alasan: 'kamera cepat gagal' };
  const kameraCepat = muatModulVision();
  if (!kameraCepat) return { backend: 'platform', alasan: 'kamera cepat tidak tersedia' };
  return { backend: 'vision', alasan: 'tersedia', kameraCepat };
}

/** The fast camera where it works, else the platform's own. */
export function tentukanBackendKamera(): PilihanBackendKamera {
  const pilihan = pilihBackendKamera();
  const baris = `[kamera] backend=${pilihan.backend} (${pilihan.alasan})`;
  if (baris !== barisTerakhir) log.info(baris);
  barisTerakhir = baris;
  return pilihan;
}

/** The fast camera is not tried again until the app restarts. */
export function tandaiVisionGagal(err: unknown): void {
  if (!visionGagalSesiIni) log.warn('[kamera] kamera cepat gagal — pakai kamera platform selama sesi ini', { err });
  visionGagalSesiIni = true;
}
