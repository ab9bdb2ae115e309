import { SaveFormat, type ImageManipulatorContext } from 'expo-image-manipulator';

import { files } from '../files';
import { keepFromCache } from './folder';
import type { EditedImage, Encoding } from './types';

const JPEG_END = [0xff, 0xd9] as const;
const PNG_END = [0x60, 0x82] as const;

/** Stores on Android what the library has made of a picture. Rejects when the copy isn't stored whole. */
export async function save(editor: ImageManipulatorContext, encoding: Encoding): Promise<EditedImage> {
  const image = await editor.renderAsync();
  try {
    const isPng = encoding === 'png';
    const options = isPng ? { format: SaveFormat.PNG } : { format: SaveFormat.JPEG, compress: encoding };
    const { uri, width, height } = await image.saveAsync(options);
    if (!(await endsWith(uri, isPng ? PNG_END : JPEG_END))) {
      await files.remove(uri);
      throw new Error('The picture was not stored whole: there is no space left.');
    }
    return { uri: await keepFromCache(uri), width, height };
  } finally {
    image.release();
  }
}

/** On a full phone the library reports half a file as saved. A picture that is whole ends with its format's mark. */
async function endsWith(uri: string, mark: readonly [number, number]): Promise<boolean> {
  const size = (await files.info(uri))?.size ?? 0;
  const [first, last] = await files.readPart(uri, Math.max(0, size - 2), 2);
  return first === mark[0] && last === mark[1];
}
