import { File, FileMode } from 'expo-file-system';
import { ImageManipulator, SaveFormat, type ImageManipulatorContext } from 'expo-image-manipulator';

import { files } from '../files';
import { createQueue } from '../queue';
import { editedFolder, keepFromCache } from './folder';
import type { EditedImage, EditImage, Encoding, ImageEdit, ImageSize } from './types';
import { decodingFailure } from './unreadable';

export { editedFolder };

const JPEG_END = [0xff, 0xd9] as const;
const PNG_END = [0x60, 0x82] as const;

const inTurn = createQueue();

export const editImage: EditImage = (uri, plan, encoding) =>
  inTurn(async () => {
    const editor = ImageManipulator.manipulate(uri);
    try {
      const size = await sizeOf(editor);
      apply(editor, size, plan(size));
      return await save(editor, encoding);
    } finally {
      editor.release();
    }
  });

async function sizeOf(editor: ImageManipulatorContext): Promise<ImageSize> {
  const image = await editor.renderAsync().catch((failure: unknown) => {
    throw decodingFailure(failure);
  });
  const { width, height } = image;
  image.release();
  return { width, height };
}

function apply(editor: ImageManipulatorContext, size: ImageSize, { crop, resize = [], rotate = 0 }: ImageEdit): void {
  const [first, ...others] = resize;
  if (crop && first && first.width < crop.width) {
    // Cropping first would need a second picture of nearly the full size.
    const [x, y] = [first.width / crop.width, first.height / crop.height];
    editor.resize({ width: Math.round(size.width * x), height: Math.round(size.height * y) });
    editor.crop({ ...first, originX: Math.floor(crop.originX * x), originY: Math.floor(crop.originY * y) });
  } else {
    if (crop) editor.crop(crop);
    if (first) editor.resize(first);
  }
  for (const next of others) editor.resize(next);
  if (rotate) editor.rotate(rotate);
}

async function save(editor: ImageManipulatorContext, encoding: Encoding): Promise<EditedImage> {
  const image = await editor.renderAsync();
  try {
    const isPng = encoding === 'png';
    const options = isPng ? { format: SaveFormat.PNG } : { format: SaveFormat.JPEG, compress: encoding };
    const { uri, width, height } = await image.saveAsync(options);
    if (!endsWith(uri, isPng ? PNG_END : JPEG_END)) {
      await files.remove(uri);
      throw new Error('The picture was not stored whole: there is no space left.');
    }
    return { uri: await keepFromCache(uri), width, height };
  } finally {
    image.release();
  }
}

/** On a full phone the library reports half a file as saved. A picture that is whole ends with its format's mark. */
function endsWith(uri: string, mark: readonly [number, number]): boolean {
  const file = new File(uri).open(FileMode.ReadOnly);
  try {
    file.offset = Math.max(0, (file.size ?? 0) - 2);
    const [first, last] = file.readBytes(2);
    return first === mark[0] && last === mark[1];
  } finally {
    file.close();
  }
}
