import { draw } from '@/platform/drawing';
import { files } from '@/platform/files';
import { editImage } from '@/platform/image-editor';
import type { EditedImage, EditImage, ImageEdit, ImageSize } from '@/platform/image-editor/types';
import { alamatSementara, buangSementara } from '@/shared/media/berkas-sementara';

import type { OcrRegion } from './types';

const MAX_UPSAMPLE_WIDTH = 2400;
/** Grey below about 0.28 becomes black, and above about 0.72 white. */
const CONTRAST = 2.267;

export interface Crop extends OcrRegion {
  /** Small print is recognised better when it is enlarged. */
  upsampleFactor?: number;
}

/** Makes the working copies of a picture for one reading. What fails rejects. */
export interface Workbench {
  edit: EditImage;
  crop(uri: string, crop: Crop): Promise<EditedImage>;
  /** A copy in grey with strong contrast. */
  grey(uri: string, prefix: string): Promise<string>;
  /** Adds a file that was made elsewhere to those that are removed at the end. */
  adopt(uri: string): string;
}

/** The same shape at another width. */
export function atWidth({ width, height }: ImageSize, newWidth: number): ImageSize {
  return { width: newWidth, height: Math.max(1, Math.round((height * newWidth) / width)) };
}

/** Throws when nothing is left of the region. */
function planCrop(size: ImageSize, region: Crop): ImageEdit {
  const { originXPct = 0, widthPct = 1, originYPct, heightPct, upsampleFactor = 1 } = region;
  const originX = Math.max(0, Math.floor(size.width * originXPct));
  const originY = Math.max(0, Math.floor(size.height * originYPct));
  const width = Math.min(size.width - originX, Math.floor(size.width * widthPct));
  const height = Math.min(size.height - originY, Math.floor(size.height * heightPct));
  if (!(width > 0 && height > 0)) throw new Error('The region is empty.');
  const crop = { originX, originY, width, height };
  if (upsampleFactor <= 1) return { crop };
  return { crop, resize: [atWidth(crop, Math.min(MAX_UPSAMPLE_WIDTH, Math.floor(width * upsampleFactor)))] };
}

/** Runs a reading, and removes all its working copies afterwards, however it ends. */
export async function withWorkbench<Result>(work: (bench: Workbench) => Promise<Result>): Promise<Result> {
  const made: Promise<string>[] = [];
  const edit: EditImage = (...edited) => {
    const copy = editImage(...edited);
    made.push(
      copy.then(
        ({ uri }) => uri,
        () => '',
      ),
    );
    return copy;
  };
  try {
    return await work({
      edit,
      crop: (uri, region) => edit(uri, (size) => planCrop(size, region), 'png'),
      grey(uri, prefix) {
        const copy = grayscaleBinarizeUri(uri, prefix);
        made.push(copy.catch(() => ''));
        return copy;
      },
      adopt(uri) {
        made.push(Promise.resolve(uri));
        return uri;
      },
    });
  } finally {
    // After a failure another copy may still be in progress, so all of them are awaited first.
    await buangSementara(...(await Promise.all(made)).filter(Boolean));
  }
}

async function grayscaleBinarizeUri(uri: string, prefix: string): Promise<string> {
  const png = await draw(async (studio) =>
    studio.filter(await studio.open(uri), { kind: 'grey', contrast: CONTRAST }, 'png'),
  );
  const copy = alamatSementara(prefix, 'png');
  await files.writeBytes(copy, png);
  return copy;
}
