import { readFile } from 'node:fs/promises';

import { files } from '../files/index.node';
import { createFaults } from '../test-faults';
import { createSkiaDraw, type SkiaSource } from './skia';
import type { SkiaLibrary } from './skia-canvas';
import type { Draw } from './types';

/** Matched against "draw". */
export const drawingFaults = createFaults();

/** The phone's own drawing code, on the same library built for WebAssembly. */
async function startLibrary(): Promise<SkiaSource> {
  const skia = '@shopify/react-native-skia/lib/commonjs/skia';
  const startCanvasKit = jest.requireActual<() => Promise<unknown>>('canvaskit-wasm/bin/full/canvaskit');
  const { JsiSkApi } = jest.requireActual<{ JsiSkApi: (kit: unknown) => SkiaLibrary['Skia'] }>(`${skia}/web`);
  const Skia = JsiSkApi(await startCanvasKit());
  return {
    library: { ...jest.requireActual<SkiaLibrary>(`${skia}/types`), Skia },
    async readFont(face) {
      const file = `node_modules/@expo-google-fonts/inter/${face.replace('Inter_', '')}/${face}.ttf`;
      return Skia.Data.fromBytes(Uint8Array.from(await readFile(file)));
    },
  };
}

let started: Promise<SkiaSource> | undefined;
export const loadLibrary = () => (started ??= startLibrary());
const drawOnCanvasKit = createSkiaDraw(loadLibrary);

export const draw: Draw = async (work) => {
  await drawingFaults.check('draw');
  return drawOnCanvasKit(work);
};

/** For tests: the size of a stored picture, and its red, green and blue at any point. */
export async function inspectPicture(uri: string) {
  const { Skia, AlphaType, ColorType } = (await loadLibrary()).library;
  const image = Skia.Image.MakeImageFromEncoded(Skia.Data.fromBytes(await files.readBytes(uri)));
  if (!image) throw new Error(`Not a picture: ${uri}`);
  const size = { width: image.width(), height: image.height() };
  const pixels =
    image.readPixels(0, 0, { ...size, colorType: ColorType.RGBA_8888, alphaType: AlphaType.Unpremul }) ?? [];
  image.dispose();
  function colorAt(x: number, y: number): number[] {
    const start = (y * size.width + x) * 4;
    return [...pixels.slice(start, start + 3)];
  }
  return { ...size, colorAt };
}
