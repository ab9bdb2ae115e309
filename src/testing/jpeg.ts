import type { ImageSize } from '@/platform/image-editor/types';

const START = [0xff, 0xd8];
const END = [0xff, 0xd9];
/** Segments that tell the size. */
const FRAMES = [0xc0, 0xc1, 0xc2];
const COMMENT = 0xfe;

const twoBytes = (value: number) => [value >> 8, value & 0xff];
const segment = (kind: number, content: Uint8Array | number[]) => [
  0xff,
  kind,
  ...twoBytes(content.length + 2),
  ...content,
];

/** For tests: a JPEG that has a size and a comment, but no pixels. */
export function createTestJpeg({ width, height }: ImageSize, comment = ''): Uint8Array {
  const frame = segment(0xc0, [8, ...twoBytes(height), ...twoBytes(width), 1, 1, 0x11, 0]);
  return Uint8Array.from([...START, ...frame, ...segment(COMMENT, new TextEncoder().encode(comment)), ...END]);
}

/** The size that a JPEG is stored in. */
export function jpegSize(bytes: Uint8Array): ImageSize {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  let at = START.length;
  while (at + 9 < bytes.length && bytes[at] === 0xff) {
    if (FRAMES.includes(view.getUint8(at + 1)))
      return { width: view.getUint16(at + 7), height: view.getUint16(at + 5) };
    at += 2 + view.getUint16(at + 2);
  }
  throw new Error('Not a JPEG.');
}
