import { File, FileMode } from 'expo-file-system';
import { ImageManipulator, SaveFormat, type ImageManipulatorContext } from 'expo-image-manipulator';

import { files } from '../files';
import { createQueue } from '../queue';
import type { EditedImage, EditImage, ImageEdit, ImageSize } from './types';

/** The library's own choice. */
export const editedFolder = `${files.cache}ImageManipulator/`;

const inTurn = createQueue();

export const editImage: EditImage = (uri, plan, quality) =>
  inTurn(async () => {
    const editor = ImageManipulator.manipulate(uri);
    try {
      const size = await sizeOf(editor);
      apply(editor, size, plan(size));
      return await save(editor, quality);
    } finally {
      editor.release();
    }
  });

async function sizeOf(editor: ImageManipulatorContext): Promise<ImageSize> {
  const image = await editor.renderAsync();
  const { width, height } = image;
  image.release();
  return { width, height };
}

function apply(editor: ImageManipulatorContext, size: ImageSize, { crop, resize = [], rotate = 0 }: ImageEdit): void {
  const [first, ...others] = resize;
  if (crop && first) {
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

async function save(editor: ImageManipulatorContext, quality: number): Promise<EditedImage> {
  const image = await editor.renderAsync();
  try {
    const { uri, width, height } = await image.saveAsync({ format: SaveFormat.JPEG, compress: quality });
    if (!isWhole(uri)) {
      await files.remove(uri);
      throw new Error('The picture was not stored whole.');
    }
    return { uri, width, height };
  } finally {
    image.release();
  }
}

/** On a full phone the library reports half a file as saved. A JPEG that is whole ends with this mark. */
function isWhole(uri: string): boolean {
  const file = new File(uri).open(FileMode.ReadOnly);
  try {
    file.offset = Math.max(0, (file.size ?? 0) - 2);
    const [first, last] = file.readBytes(2);
    return first === 0xff && last === 0xd9;
  } finally {
    file.close();
  }
}
