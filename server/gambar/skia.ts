import { readFile } from 'node:fs/promises';

import type { CanvasKit, Image, Typeface } from 'canvaskit-wasm/full';

const HURUF = 'node_modules/@expo-google-fonts/inter/600SemiBold/Inter_600SemiBold.ttf';

export interface Skia {
  kit: CanvasKit;
  huruf: Typeface;
}

let dimuat: Promise<Skia> | undefined;

/** The drawing library that the app uses, built for WebAssembly. It loads with the first picture, as most tests need none. */
export function muatSkia(): Promise<Skia> {
  dimuat ??= (async () => {
    const { default: mulai } = await import('canvaskit-wasm/full');
    const [kit, ttf] = await Promise.all([mulai(), readFile(HURUF)]);
    return { kit, huruf: kit.Typeface.MakeTypefaceFromData(Uint8Array.from(ttf).buffer)! };
  })();
  return dimuat;
}

/** How `readPixels` and `MakeImage` describe four plain bytes for each pixel. */
export function bentukRgba({ AlphaType, ColorSpace, ColorType }: CanvasKit, width: number, height: number) {
  return { width, height, alphaType: AlphaType.Unpremul, colorType: ColorType.RGBA_8888, colorSpace: ColorSpace.SRGB };
}

/** Reads a picture file and frees its memory after the work. Gives undefined for bytes that are no picture. */
export async function denganGambar<T>(bytes: Buffer, kerja: (gambar: Image) => Promise<T>): Promise<T | undefined> {
  const awal = bytes.toString('latin1', 0, 4);
  // Checked first, so that tests which upload a few letters as their photo do not load the library.
  if (!['\xff\xd8\xff', '\x89PNG', 'RIFF'].some((tanda) => awal.startsWith(tanda))) return undefined;
  const gambar = (await muatSkia()).kit.MakeImageFromEncoded(bytes);
  if (!gambar) return undefined;
  try {
    return await kerja(gambar);
  } finally {
    gambar.delete();
  }
}
