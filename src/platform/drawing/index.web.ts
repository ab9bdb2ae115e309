import { readFile } from '../files/index.web';
import { fontFiles } from '../fonts/index.web';
import { createQueue } from '../queue';
import { familyOf, wrapBrowserCanvas } from './browser-canvas';
import { FACES } from './faces';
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
    async render({ width, height }, paint, quality) {
      await (fontsLoaded ??= loadFonts());
      const canvas = new OffscreenCanvas(width, height);
      // In main memory, where the pixels are needed for encoding.
      const context = canvas.getContext('2d', { willReadFrequently: true });
      if (!context) throw new Error('The browser has no memory for the picture.');
      try {
        paint(wrapBrowserCanvas(context, bitmapOf));
        const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality });
        return new Uint8Array(await jpeg.arrayBuffer());
      } finally {
        canvas.width = 0;
      }
    },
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
