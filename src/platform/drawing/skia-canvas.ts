import type * as Sk from '@shopify/react-native-skia';

import { FACES } from './faces';
import { insetForBorder } from './inset';
import type { Canvas, Picture, Rect, TextStyle } from './types';

/** What is used of the graphics library. */
export type SkiaLibrary = Pick<
  typeof Sk,
  | 'Skia'
  | 'AlphaType'
  | 'BlendMode'
  | 'ClipOp'
  | 'ColorType'
  | 'FilterMode'
  | 'ImageFormat'
  | 'MipmapMode'
  | 'PaintStyle'
  | 'StrokeCap'
  | 'StrokeJoin'
  | 'TileMode'
>;

export interface SkiaTools {
  library: SkiaLibrary;
  fonts: Sk.SkTypefaceFontProvider;
  /** Has an object freed when the work ends. The garbage collector doesn't see how large they are. */
  keep: <Native extends { dispose(): void }>(native: Native) => Native;
  imageOf: (picture: Picture) => Sk.SkImage;
}

/** Wider than any line, so that the library never breaks one. */
const ONE_LINE = 100_000;

export function wrapSkiaCanvas(canvas: Sk.SkCanvas, { library, fonts, keep, imageOf }: SkiaTools): Canvas {
  const { Skia, ClipOp, FilterMode, MipmapMode, PaintStyle, StrokeCap, StrokeJoin, TileMode } = library;
  const rectOf = ({ x, y, width, height }: Rect) => Skia.XYWHRect(x, y, width, height);
  const rounded = (rect: Rect, radius: number) => Skia.RRectXY(rectOf(rect), radius, radius);

  function fillPaint(fill: string | readonly [string, string], { x, width }: Rect): Sk.SkPaint {
    const paint = keep(Skia.Paint());
    if (typeof fill === 'string') {
      paint.setColor(Skia.Color(fill));
    } else {
      const colors = fill.map((color) => Skia.Color(color));
      const [left, right] = [Skia.Point(x, 0), Skia.Point(x + width, 0)];
      paint.setShader(keep(Skia.Shader.MakeLinearGradient(left, right, colors, null, TileMode.Clamp)));
    }
    return paint;
  }

  function strokePaint({ width, color }: { width: number; color: string }): Sk.SkPaint {
    const paint = keep(Skia.Paint());
    paint.setColor(Skia.Color(color));
    paint.setStyle(PaintStyle.Stroke);
    paint.setStrokeWidth(width);
    paint.setStrokeCap(StrokeCap.Round);
    paint.setStrokeJoin(StrokeJoin.Round);
    return paint;
  }

  /** Only a paragraph knows letter spacing and digits of equal width. */
  function line(text: string, { size, weight, letterSpacing = 0, tabular, color, shadow }: TextStyle): Sk.SkParagraph {
    const paragraph = Skia.ParagraphBuilder.Make({}, fonts)
      .pushStyle({
        color: Skia.Color(color),
        fontFamilies: [FACES[weight]],
        fontSize: size,
        letterSpacing,
        fontFeatures: tabular ? [{ name: 'tnum', value: 1 }] : [],
        // The library's measure of blur is half of a style sheet's.
        shadows: shadow
          ? [{ color: Skia.Color(shadow.color), offset: Skia.Point(0, 0), blurRadius: shadow.blur / 2 }]
          : [],
      })
      .addText(text)
      .build();
    keep(paragraph).layout(ONE_LINE);
    return paragraph;
  }

  function within(prepare: () => void, paint: () => void): void {
    canvas.save();
    prepare();
    paint();
    canvas.restore();
  }

  return {
    transformed({ x = 0, y = 0, scale }, paint) {
      within(() => {
        canvas.translate(x, y);
        canvas.scale(scale, scale);
      }, paint);
    },
    clipped: (to, radius, paint) => within(() => canvas.clipRRect(rounded(to, radius), ClipOp.Intersect, true), paint),
    picture(picture, to, part = { x: 0, y: 0, ...picture }) {
      // Smoothed edges would leave seams between pictures that touch.
      const paint = keep(Skia.Paint());
      paint.setAntiAlias(false);
      canvas.drawImageRectOptions(
        imageOf(picture),
        rectOf(part),
        rectOf(to),
        FilterMode.Linear,
        MipmapMode.Linear,
        paint,
      );
    },
    box(rect, { radius = 0, fill, border }) {
      if (fill) canvas.drawRRect(rounded(rect, radius), fillPaint(fill, rect));
      if (border) canvas.drawRRect(rounded(...insetForBorder(rect, radius, border.width)), strokePaint(border));
    },
    outline(path, style) {
      const parsed = Skia.Path.MakeFromSVGString(path);
      if (parsed) canvas.drawPath(keep(parsed), strokePaint(style));
    },
    measure: (text, font) => line(text, { ...font, color: 'black' }).getMaxIntrinsicWidth(),
    text(text, { x, y }, style) {
      const paragraph = line(text, style);
      paragraph.paint(canvas, x, y - (paragraph.getLineMetrics()[0]?.baseline ?? 0));
    },
  };
}
