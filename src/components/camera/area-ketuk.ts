import type { ImageSize } from '@/platform/image-editor/types';
import type { OcrRegion } from '@/shared/ocr/types';

/** As fractions of the photo, from its top left corner. */
export interface TitikKetuk {
  xPct: number;
  yPct: number;
}

export type Pita = Required<OcrRegion>;

/** How large the whole photo is shown. One of unknown size gets a square. */
export function kotakFoto(foto: ImageSize, jendela: ImageSize): ImageSize {
  const rasio = foto.width > 0 && foto.height > 0 ? foto.width / foto.height : 1;
  const height = Math.min((jendela.width - 24) / rasio, jendela.height * 0.65);
  return { width: height * rasio, height };
}

/** Centred on the tap, as far as it stays inside the photo. */
export function pitaDiSekitar({ xPct, yPct }: TitikKetuk, ukuran: Pick<Pita, 'widthPct' | 'heightPct'>): Pita {
  const awal = (tengah: number, panjang: number) => Math.max(0, Math.min(1 - panjang, tengah - panjang / 2));
  return { originXPct: awal(xPct, ukuran.widthPct), originYPct: awal(yPct, ukuran.heightPct), ...ukuran };
}
