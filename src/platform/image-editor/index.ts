import { ImageManipulator, type ImageManipulatorContext } from 'expo-image-manipulator';

import { createQueue } from '../queue';
import { editedFolder } from './folder';
import { save } from './save';
import type { EditImage, ImageEdit, ImageSize } from './types';
import { decodingFailure } from './unreadable';

export { editedFolder };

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
