import { insetForBorder } from './inset';
import type { Canvas, Font, Picture, Rect } from './types';

type Context = OffscreenCanvasRenderingContext2D;

/** A canvas can't switch a face's features, so the face with digits of equal width is a family of its own. */
export const familyOf = (tabular?: boolean): string => (tabular ? 'DrawingTabular' : 'Drawing');

export function wrapBrowserCanvas(context: Context, bitmapOf: (picture: Picture) => ImageBitmap): Canvas {
  function trace({ x, y, width, height }: Rect, radius: number): void {
    context.beginPath();
    context.roundRect(x, y, width, height, radius);
  }

  function setFont({ size, weight, letterSpacing = 0, tabular }: Font): void {
    context.font = `${weight} ${size}px ${familyOf(tabular)}, sans-serif`;
    context.letterSpacing = `${letterSpacing}px`;
  }

  function setStroke({ width, color }: { width: number; color: string }): void {
    Object.assign(context, { lineWidth: width, strokeStyle: color, lineCap: 'round', lineJoin: 'round' });
  }

  function gradient([left, right]: readonly [string, string], { x, width }: Rect): CanvasGradient {
    const colors = context.createLinearGradient(x, 0, x + width, 0);
    colors.addColorStop(0, left);
    colors.addColorStop(1, right);
    return colors;
  }

  function within(paint: () => void): void {
    context.save();
    paint();
    context.restore();
  }

  return {
    transformed: ({ x = 0, y = 0, scale }, paint) =>
      within(() => {
        context.transform(scale, 0, 0, scale, x, y);
        paint();
      }),
    clipped: (to, radius, paint) =>
      within(() => {
        trace(to, radius);
        context.clip();
        paint();
      }),
    picture(picture, to, part = { x: 0, y: 0, ...picture }) {
      // The best smoothing is slow, and only a picture that shrinks gains by it.
      context.imageSmoothingQuality = to.width * context.getTransform().a < part.width ? 'medium' : 'low';
      context.drawImage(bitmapOf(picture), part.x, part.y, part.width, part.height, to.x, to.y, to.width, to.height);
    },
    box(rect, { radius = 0, fill, border }) {
      if (fill) {
        context.fillStyle = typeof fill === 'string' ? fill : gradient(fill, rect);
        trace(rect, radius);
        context.fill();
      }
      if (border) {
        setStroke(border);
        trace(...insetForBorder(rect, radius, border.width));
        context.stroke();
      }
    },
    outline(path, style) {
      setStroke(style);
      context.stroke(new Path2D(path));
    },
    measure(text, font) {
      setFont(font);
      return context.measureText(text).width;
    },
    text: (text, { x, y }, { color, shadow, ...font }) =>
      within(() => {
        setFont(font);
        context.fillStyle = color;
        if (shadow) {
          context.shadowColor = shadow.color;
          // A shadow's blur doesn't follow the scale by itself.
          context.shadowBlur = shadow.blur * context.getTransform().a;
        }
        context.fillText(text, x, y);
      }),
  };
}
