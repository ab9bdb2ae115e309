import { draw } from '@/platform/drawing';
import { files } from '@/platform/files';
import type { ImageSize } from '@/platform/image-editor/types';

/** A JPEG of one colour that has real pixels, unlike those of `createTestJpeg`. */
export function plainJpeg(size: ImageSize, color: string): Promise<Uint8Array> {
  return draw((studio) => studio.render(size, (canvas) => canvas.box({ x: 0, y: 0, ...size }, { fill: color }), 0.9));
}

/** The same as a file in the cache. */
export async function plainPhoto(name: string, size: ImageSize, color: string): Promise<string> {
  const uri = `${files.cache}${name}`;
  await files.writeBytes(uri, await plainJpeg(size, color));
  return uri;
}

/** Matches the red, green and blue of a colour such as "#DC2626", give or take what JPEG loses. */
export function nearColor(color: string): unknown[] {
  return [1, 3, 5].map((at) => expect.closeTo(parseInt(color.slice(at, at + 2), 16), -1.5) as unknown);
}
