import { readFile } from '../files/index.web';
import { fontFiles } from '../fonts/index.web';
import { encode } from '../image-editor/encode';
import type { Encoding, ImageSize } from '../image-editor/types';
import { createQueue } from '../queue';
import { familyOf, wrapBrowserCanvas } from './browser-canvas';
import { FACES } from './faces';
import { applyFilter } from './filter';
import type { Draw, Picture, Studio } from './types';

let fontsLoaded: Promise<unknown> | undefined;

/** A face that can't be fetched leaves its text to the browser's own: a stamp in another typeface is still a stamp. */
function loadFonts(): Promise<unknown> {
  const faces = Object.entries(FACES).flatMap(([weight, face]) =>
    [false, true].map((tabular) => {
      const featureSettings = tabular ? '"tnum"' : 'normal';
      // The browser build turns the import of a font into its address.
      return new FontFace(familyOf(tabular), `url("${fontFiles[face] as string}")`, { weight, featureSettings });
    }),
  );
  return Promise.allSettled(faces.map(async (face) => document.fonts.add(await face.load())));
}

function createContext({ width, height }: ImageSize): OffscreenCanvasRenderingContext2D {
  // In main memory, where the pixels are needed for encoding.
  const context = new OffscreenCanvas(width, height).getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('The browser has no memory for the picture.');
  return context;
}

async function paintFile(
  size: ImageSize,
  encoding: Encoding,
  paint: (context: OffscreenCanvasRenderingContext2D) => void,
): Promise<Uint8Array> {
  const context = createContext(size);
  try {
    paint(context);
    return await encode(context.canvas, encoding);
  } finally {
    context.canvas.width = 0;
  }
}

function createStudio(bitmaps: Map<Picture, ImageBitmap>): Studio {
  function bitmapOf(picture: Picture): ImageBitmap {
    const bitmap = bitmaps.get(picture);
    if (!bitmap) throw new Error('The picture was opened for other work.');
    return bitmap;
  }

  return {
    async open(uri) {
      const bitmap = await createImageBitmap(await readFile(uri), { imageOrientation: 'from-image' });
      const picture = { width: bitmap.width, height: bitmap.height };
      bitmaps.set(picture, bitmap);
      return picture;
    },
    async render(size, paint, quality) {
      await (fontsLoaded ??= loadFonts());
      return paintFile(size, quality, (context) => paint(wrapBrowserCanvas(context, bitmapOf)));
    },
    pixels(picture, size) {
      const context = createContext(size);
      context.drawImage(bitmapOf(picture), 0, 0, size.width, size.height);
      return new Uint8Array(context.getImageData(0, 0, size.width, size.height).data.buffer);
    },
    filter: (picture, filter, encoding) =>
      paintFile(picture, encoding, (context) => {
        context.drawImage(bitmapOf(picture), 0, 0);
        const image = context.getImageData(0, 0, picture.width, picture.height);
        applyFilter(image.data, filter);
        context.putImageData(image, 0, 0);
      }),
  };
}

const inTurn = createQueue();

export const draw: Draw = (work) =>
  inTurn(async () => {
    const bitmaps = new Map<Picture, ImageBitmap>();
    try {
      return await work(createStudio(bitmaps));
    } finally {
      bitmaps.forEach((bitmap) => bitmap.close());
    }
  });
