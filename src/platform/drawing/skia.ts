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

interface Engine {
  library: SkiaLibrary;
  /** Read at the first call, because only pictures with text need them. */
  loadFonts(): Promise<SkiaTools['fonts']>;
}

/** On Android, a file that the library can't read never gets an answer. All later drawing would wait behind it. */
const FONT_LIMIT_MS = 3000;

/** A face that can't be read leaves its text to the phone's own typeface. */
async function readFonts(source: SkiaSource): Promise<SkiaTools['fonts']> {
  const { Skia } = source.library;
  const fonts = Skia.TypefaceFontProvider.Make();
  const reading = Object.values(FACES).map(async (face) => {
    const typeface = Skia.Typeface.MakeFreeTypeFaceFromData(await source.readFont(face));
    if (typeface) fonts.registerFont(typeface, face);
  });
  await new Promise((resolve) => {
    const limit = setTimeout(resolve, FONT_LIMIT_MS);
    void Promise.allSettled(reading).then(() => resolve(clearTimeout(limit)));
  });
  return fonts;
}

function startEngine(source: SkiaSource): Engine {
  let fonts: Promise<SkiaTools['fonts']> | undefined;
  return { library: source.library, loadFonts: () => (fonts ??= readFonts(source)) };
}

function createStudio(engine: Engine, keep: SkiaTools['keep']): Studio {
  const { Skia, AlphaType, BlendMode, ColorType, FilterMode, ImageFormat, MipmapMode, TileMode } = engine.library;
  const rgba = { colorType: ColorType.RGBA_8888, alphaType: AlphaType.Unpremul };
  const images = new Map<Picture, Sk.SkImage>();

  function imageOf(picture: Picture): Sk.SkImage {
    const image = images.get(picture);
    if (!image) throw new Error('The picture was opened for other work.');
    return image;
  }

  function paintOn({ width, height }: ImageSize, paint: (canvas: Sk.SkCanvas) => void): Sk.SkSurface {
    // In main memory: a cheap phone's graphics chip refuses large pictures, and has none to give in the background.
    const surface = Skia.Surface.Make(width, height);
    if (!surface) throw new Error('The phone has no memory for the picture.');
    paint(keep(surface).getCanvas());
    surface.flush();
    return surface;
  }

  const snapshot = (size: ImageSize, paint: (canvas: Sk.SkCanvas) => void): Sk.SkImage =>
    keep(paintOn(size, paint).makeImageSnapshot());

  /** What is painted. An image itself gives its pixels only once the graphics chip runs, and that ends the app on some cheap phones. */
  const pixelsOf = (size: ImageSize, paint: (canvas: Sk.SkCanvas) => void) =>
    paintOn(size, paint)
      .getCanvas()
      .readPixels(0, 0, { ...size, ...rgba });

  /** The library decodes only when it draws, and then passes over a failure: the faint black stays that was there before. */
  function isDecodable(image: Sk.SkImage): boolean {
    const paint = keep(Skia.Paint());
    paint.setBlendMode(BlendMode.Src);
    const pixel = pixelsOf({ width: 1, height: 1 }, (canvas) => {
      canvas.clear(Float32Array.of(0, 0, 0, 1 / 255));
      canvas.drawImage(image, 0, 0, paint);
    });
    return pixel !== null && pixel[3] !== 1;
  }

  function encode(image: Sk.SkImage, encoding: Encoding): Uint8Array {
    if (encoding === 'png') return image.encodeToBytes(ImageFormat.PNG, 100);
    return image.encodeToBytes(ImageFormat.JPEG, Math.round(encoding * 100));
  }

  return {
    async open(uri) {
      const image = Skia.Image.MakeImageFromEncoded(keep(Skia.Data.fromBytes(await files.readBytes(uri))));
      if (!image || !isDecodable(keep(image))) throw new Error("The picture can't be decoded.");
      const picture = { width: image.width(), height: image.height() };
      images.set(picture, image);
      return picture;
    },
    async render(size, paint, quality) {
      const tools = { library: engine.library, fonts: await engine.loadFonts(), keep, imageOf };
      const image = snapshot(size, (canvas) => paint(wrapSkiaCanvas(canvas, tools)));
      return encode(image, quality);
    },
    pixels(picture, size) {
      const whole = ({ width, height }: ImageSize) => Skia.XYWHRect(0, 0, width, height);
      const pixels = pixelsOf(size, (canvas) =>
        canvas.drawImageRectOptions(imageOf(picture), whole(picture), whole(size), FilterMode.Linear, MipmapMode.None),
      );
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
      const filtered = snapshot(picture, (canvas) => canvas.drawPaint(paint));
      return Promise.resolve(encode(filtered, encoding));
    },
  };
}

/** Drawing on Skia, which is loaded with the first piece of work. After a failure it is loaded again. */
export function createSkiaDraw(load: () => Promise<SkiaSource>): Draw {
  const inTurn = createQueue();
  let engine: Engine | undefined;
  return (work) =>
    inTurn(async () => {
      engine ??= startEngine(await load());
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
