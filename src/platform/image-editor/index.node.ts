import { createHash, randomUUID } from 'node:crypto';

import { createTestJpeg, jpegSize } from '@/testing/jpeg';

import { files } from '../files/index.node';
import { editedFolder } from './folder';
import type { EditImage, ImageEdit, ImageSize } from './types';
import { decodingFailure } from './unreadable';

export { editedFolder };

function sizeAfter(size: ImageSize, { crop, resize = [], rotate = 0 }: ImageEdit): ImageSize {
  const { width, height } = resize.at(-1) ?? crop ?? size;
  return rotate % 180 ? { width: height, height: width } : { width, height };
}

function decode(source: Uint8Array): ImageSize {
  try {
    return jpegSize(source);
  } catch (failure) {
    throw decodingFailure(failure);
  }
}

/**
 * Without pixels: it reads the size that a JPEG is stored in, and saves one of the size that the edit gives. A comment in
 * it tells what was done to which content, so the same photo gives the same file again.
 */
export const editImage: EditImage = async (uri, plan, quality) => {
  const source = await files.readBytes(uri);
  const size = decode(source);
  const edit = plan(size);
  const from = createHash('sha256').update(source).digest('hex');
  const result = { uri: `${editedFolder}${randomUUID()}.jpg`, ...sizeAfter(size, edit) };
  await files.writeBytes(result.uri, createTestJpeg(result, JSON.stringify({ from, ...edit, quality })));
  return result;
};
