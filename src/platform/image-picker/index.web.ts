import { files } from '../files/index.web';
import type { ImageSize } from '../image-editor/types';
import type { AskCameraPermission, PickedImage, PickImages, PickSquareImage } from './types';

export const pickImages: PickImages = async (limit) => {
  const chosen = await chooseFiles({ multiple: limit > 1 });
  return Promise.all(chosen.slice(0, limit).map(keep));
};

export const pickSquareImage: PickSquareImage = async (source) => {
  const [chosen] = await chooseFiles({ camera: source === 'camera' });
  return chosen ? (await keep(chosen)).uri : null;
};

/** A phone's browser hands over to the camera app, which needs no permission of the page. */
export const askCameraPermission: AskCameraPermission = () => Promise.resolve(true);

function chooseFiles({ multiple = false, camera = false }): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*', multiple });
  input.hidden = true;
  if (camera) input.setAttribute('capture', 'user');
  // Some browsers never report the choice of a field that is not part of the page.
  document.body.append(input);
  return new Promise((resolve) => {
    input.onchange = input.oncancel = () => {
      resolve([...(input.files ?? [])]);
      input.remove();
    };
    input.click();
  });
}

async function keep(file: File): Promise<PickedImage> {
  const uri = `${files.cache}ImagePicker/${crypto.randomUUID()}`;
  const [size, exif, bytes] = await Promise.all([sizeOf(file), readExif(file), file.arrayBuffer()]);
  await files.writeBytes(uri, new Uint8Array(bytes));
  return { uri, ...size, fileName: file.name || null, exif };
}

/** An image element knows its size without decoding the pixels. */
function sizeOf(file: File): Promise<ImageSize> {
  const image = new Image();
  return new Promise((resolve) => {
    image.onload = image.onerror = () => {
      URL.revokeObjectURL(image.src);
      resolve({ width: image.naturalWidth, height: image.naturalHeight });
    };
    image.src = URL.createObjectURL(file);
  });
}

async function readExif(file: File): Promise<PickedImage['exif']> {
  try {
    const { default: exifr } = await import('exifr');
    const exif: unknown = await exifr.parse(file, { reviveValues: false, translateValues: false });
    return (exif as PickedImage['exif'] | undefined) ?? null;
  } catch {
    // A picture whose tags are broken is still a picture.
    return null;
  }
}
