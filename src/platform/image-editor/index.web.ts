import { files, readFile } from '../files/index.web';
import { createQueue } from '../queue';
import { encode } from './encode';
import { editedFolder } from './folder';
import type { EditImage, ImageEdit, ImageSize } from './types';
import { decodingFailure } from './unreadable';

export { editedFolder };

const inTurn = createQueue();

export const editImage: EditImage = (uri, plan, encoding) =>
  inTurn(async () => {
    const file = await readFile(uri);
    const photo = await createImageBitmap(file, { imageOrientation: 'from-image' }).catch((failure: unknown) => {
      throw decodingFailure(failure);
    });
    const canvas = edit(photo, plan);
    const saved = `${editedFolder}${crypto.randomUUID()}.${encoding === 'png' ? 'png' : 'jpg'}`;
    await files.writeBytes(saved, await encode(canvas, encoding));
    return { uri: saved, width: canvas.width, height: canvas.height };
  });

function edit(photo: ImageBitmap, plan: (size: ImageSize) => ImageEdit): OffscreenCanvas {
  let picture = photo;
  try {
    const { crop, resize = [], rotate = 0 } = plan({ width: photo.width, height: photo.height });
    const [first = crop, ...others] = resize;
    if (first) picture = redraw(picture, first, crop);
    for (const size of others) picture = redraw(picture, size);
    return turn(picture, rotate);
  } finally {
    picture.close();
  }
}

/**
 * Gives a picture, or a part of it, a new size. The old one's memory is free afterwards. (The browser's own cropping,
 * `createImageBitmap`, takes the wrong part of a photo that is stored turned.)
 */
function redraw(picture: ImageBitmap, { width, height }: ImageSize, part?: ImageEdit['crop']): ImageBitmap {
  const context = createCanvas(width, height);
  const from = part ?? { originX: 0, originY: 0, width: picture.width, height: picture.height };
  context.drawImage(picture, from.originX, from.originY, from.width, from.height, 0, 0, width, height);
  picture.close();
  return context.canvas.transferToImageBitmap();
}

function turn(picture: ImageBitmap, degrees: number): OffscreenCanvas {
  const { width, height } = picture;
  const context = degrees % 180 ? createCanvas(height, width) : createCanvas(width, height);
  context.translate(context.canvas.width / 2, context.canvas.height / 2);
  context.rotate((degrees * Math.PI) / 180);
  context.drawImage(picture, -width / 2, -height / 2);
  return context.canvas;
}

function createCanvas(width: number, height: number): OffscreenCanvasRenderingContext2D {
  const context = new OffscreenCanvas(width, height).getContext('2d');
  if (!context) throw new Error('The browser has no memory for the picture.');
  context.imageSmoothingQuality = 'high';
  return context;
}
