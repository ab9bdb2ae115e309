export interface ImageSize {
  width: number;
  height: number;
}

/** The steps of an edit, which are applied in this order. */
export interface ImageEdit {
  crop?: (ImageSize & { originX: number; originY: number }) | null;
  /** Sizes on the way to the last one: shrinking by more than half at once loses detail. */
  resize?: ImageSize[];
  /** Degrees, clockwise. */
  rotate?: 0 | 90 | 180 | -90;
}

export interface EditedImage extends ImageSize {
  uri: string;
}

/** A JPEG's quality from 0 to 1, or PNG, which loses nothing. */
export type Encoding = number | 'png';

/**
 * Saves an edited copy of a picture in `editedFolder`, where the caller removes it. The plan gets the size of
 * the picture as people see it, however it is stored. Large photos fill a small phone's memory,
 * so only one is open at a time. Rejects with `UnreadablePictureError` when the picture can't be decoded, and with
 * another failure when the copy isn't stored whole.
 */
export type EditImage = (uri: string, plan: (size: ImageSize) => ImageEdit, encoding: Encoding) => Promise<EditedImage>;
