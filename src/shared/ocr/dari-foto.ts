import type { Koordinat } from '@/shared/geo/koordinat';

import type { OcrCoordinateResult } from './types';

/** Reads the coordinate in a photo's stamp; null when there is none. Rejects only when the reader can't be loaded. */
export async function ocrCoordFromPhoto(uri: string, deviceGps?: Koordinat): Promise<OcrCoordinateResult | null> {
  const { ocrCoordinateFromImage } = await import('./coordinate-ocr');
  return ocrCoordinateFromImage(uri, deviceGps);
}
