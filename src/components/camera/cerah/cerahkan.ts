import { draw } from '@/platform/drawing';
import { simpanGambar } from '@/shared/foto/melukis';
import { log } from '@/shared/monitoring/log';

import { histogramLuma, hitungKurvaCerah } from './kurva';

const LEBAR_ANALISIS = 64;
/** More would bring out the noise in the shadows. */
const ANGKAT_MAKS = 2;

/** A brightened copy of a dark, dim or backlit photo. For any other, and after any failure, the very same address. */
export async function cerahkanFotoGelap(uri: string): Promise<string> {
  try {
    const jpeg = await draw(async (studio) => {
      const foto = await studio.open(uri);
      const kecil = {
        width: LEBAR_ANALISIS,
        height: Math.max(1, Math.round((LEBAR_ANALISIS * foto.height) / foto.width)),
      };
      const kurva = hitungKurvaCerah(histogramLuma(studio.pixels(foto, kecil)));
      return kurva && studio.filter(foto, { kind: 'brighten', ...kurva, maxLift: ANGKAT_MAKS }, 0.95);
    });
    return jpeg?.length ? await simpanGambar('cerah', jpeg) : uri;
  } catch (error) {
    log.warn('[cerah] gagal mencerahkan foto — dipakai apa adanya', { error });
    return uri;
  }
}
