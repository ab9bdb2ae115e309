import type * as Sk from '@shopify/react-native-skia';

import { files } from '../files';
import type { FontFace } from '../fonts/types';
import type { Encoding, ImageSize } from '../image-editor/types';
import { createQueue } from '../queue';
import { FACES } from './faces';
import { shaderOf } from './filter';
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
  const { Skia, AlphaType, ColorType, FilterMode, ImageFormat, MipmapMode, TileMode } = engine.library;
  const rgba = { colorType: ColorType.RGBA_8888, alphaType: AlphaType.Unpremul };
  const images = new Map<Picture, Sk.SkImage>();

  function imageOf(picture: Picture): Sk.SkImage {
    const image = images.get(picture);
    if (!image) throw new Error('The picture was opened for other work.');
    return image;
  }

  function snapshot({ width, height }: ImageSize, paint: (canvas: Sk.SkCanvas) => void): Sk.SkImage {
    // In main memory: a cheap phone's graphics chip refuses large pictures, and has none to give in the background.
    const surface = Skia.Surface.Make(width, height);
    if (!surface) throw new Error('The phone has no memory for the picture.');
    paint(keep(surface).getCanvas());
    surface.flush();
    return keep(surface.makeImageSnapshot());
  }

  function encode(image: Sk.SkImage, encoding: Encoding): Uint8Array {
    if (encoding === 'png') return image.encodeToBytes(ImageFormat.PNG, 100);
    return image.encodeToBytes(ImageFormat.JPEG, Math.round(encoding * 100));
  }

  return {
    async open(uri) {
      const image = Skia.Image.MakeImageFromEncoded(Skia.Data.fromBytes(await files.readBytes(uri)));
      // The library decodes only when it draws, and then passes over a failure. Reading a pixel brings it out.
      const onePixel = { width: 1, height: 1, ...rgba };
      if (!image || !keep(image).readPixels(0, 0, onePixel)) throw new Error("The picture can't be decoded.");
      const picture = { width: image.width(), height: image.height() };
      images.set(picture, image);
      return picture;
    },
    render(size, paint, quality) {
      const image = snapshot(size, (canvas) => paint(wrapSkiaCanvas(canvas, { ...engine, keep, imageOf })));
      return Promise.resolve(encode(image, quality));
    },
    pixels(picture, size) {
      const whole = ({ width, height }: ImageSize) => Skia.XYWHRect(0, 0, width, height);
      const small = snapshot(size, (canvas) =>
        canvas.drawImageRectOptions(imageOf(picture), whole(picture), whole(size), FilterMode.Linear, MipmapMode.None),
      );
      const pixels = small.readPixels(0, 0, { ...size, ...rgba });
      if (!pixels) throw new Error("The picture's pixels can't be read.");
      return pixels as Uint8Array;
    },
    filter(picture, filter, encoding) {
      const { source, uniforms } = shaderOf(filter);
      const effect = Skia.RuntimeEffect.Make(source);
      if (!effect) throw new Error("The filter can't be compiled.");
      const photo = imageOf(picture).makeShaderOptions(
        TileMode.Clamp,
        TileMode.Clamp,
        FilterMode.Linear,
        MipmapMode.None,
      );
      const paint = keep(Skia.Paint());
      paint.setShader(keep(keep(effect).makeShaderWithChildren(uniforms, [keep(photo)])));
      return Promise.resolve(
        encode(
          snapshot(picture, (canvas) => canvas.drawPaint(paint)),
          encoding,
        ),
      );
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
