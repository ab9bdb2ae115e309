import type * as Sk from '@shopify/react-native-skia';

import { files } from '../files';
import type { FontFace } from '../fonts/types';
import { createQueue } from '../queue';
import { FACES } from './faces';
import { wrapSkiaCanvas, type SkiaLibrary, type SkiaTools } from './skia-canvas';
import type { Draw, Picture, Studio } from './types';

export interface SkiaSource {
  library: SkiaLibrary;
  readFont(face: FontFace): Promise<Sk.SkData>;
}

type Engine = Pick<SkiaTools, 'library' | 'fonts'>;

async function startEngine(source: SkiaSource): Promise<Engine> {
  const { library } = source;
  const fonts = library.Skia.TypefaceFontProvider.Make();
  for (const face of Object.values(FACES)) {
    const typeface = library.Skia.Typeface.MakeFreeTypeFaceFromData(await source.readFont(face));
    if (!typeface) throw new Error(`The font ${face} can't be read.`);
    fonts.registerFont(typeface, face);
  }
  return { library, fonts };
}

function createStudio(engine: Engine, keep: SkiaTools['keep']): Studio {
  const { Skia, AlphaType, ColorType, ImageFormat } = engine.library;
  const images = new Map<Picture, Sk.SkImage>();

  function imageOf(picture: Picture): Sk.SkImage {
    const image = images.get(picture);
    if (!image) throw new Error('The picture was opened for other work.');
    return image;
  }

  return {
    async open(uri) {
      const image = Skia.Image.MakeImageFromEncoded(Skia.Data.fromBytes(await files.readBytes(uri)));
      // The library decodes only when it draws, and then passes over a failure. Reading a pixel brings it out.
      const onePixel = { width: 1, height: 1, colorType: ColorType.RGBA_8888, alphaType: AlphaType.Unpremul };
      if (!image || !keep(image).readPixels(0, 0, onePixel)) throw new Error("The picture can't be decoded.");
      const picture = { width: image.width(), height: image.height() };
      images.set(picture, image);
      return picture;
    },
    render({ width, height }, paint, quality) {
      // In main memory: a cheap phone's graphics chip refuses large pictures, and has none to give in the background.
      const surface = Skia.Surface.Make(width, height);
      if (!surface) return Promise.reject(new Error('The phone has no memory for the picture.'));
      paint(wrapSkiaCanvas(keep(surface).getCanvas(), { ...engine, keep, imageOf }));
      surface.flush();
      const snapshot = keep(surface.makeImageSnapshot());
      return Promise.resolve(snapshot.encodeToBytes(ImageFormat.JPEG, Math.round(quality * 100)));
    },
  };
}

/** Drawing on Skia, which is loaded with the first piece of work. After a failure it is loaded again. */
export function createSkiaDraw(load: () => Promise<SkiaSource>): Draw {
  const inTurn = createQueue();
  let engine: Engine | undefined;
  return (work) =>
    inTurn(async () => {
      engine ??= await startEngine(await load());
      const kept: { dispose(): void }[] = [];
      const keep: SkiaTools['keep'] = (native) => {
        kept.push(native);
        return native;
      };
      try {
        return await work(createStudio(engine, keep));
      } finally {
        kept.reverse().forEach((native) => native.dispose());
      }
    });
}
