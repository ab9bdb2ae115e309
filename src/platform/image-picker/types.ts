export interface PickedImage {
  /** A copy among the app's own files, which the caller removes. */
  uri: string;
  /** Pixels. Not above 0 for a file that is no picture. */
  width: number;
  height: number;
  fileName: string | null;
  exif: Record<string, unknown> | null;
}

/**
 * Lets the user choose up to `limit` pictures, and answers them in the order chosen: unchanged, but for one that is too large for the
 * phone. Cancelling gives an empty list. A browser opens its picker only just after a tap.
 */
export type PickImages = (limit: number) => Promise<PickedImage[]>;

export type ImageSource = 'camera' | 'gallery';

/**
 * Lets the user take or choose one picture and cut a square out of it; a browser leaves it whole. Answers a copy in the
 * app's cache, which the caller removes, or null when the user cancels.
 */
export type PickSquareImage = (source: ImageSource) => Promise<string | null>;

/** Asks for what taking a picture with `PickSquareImage` needs. True when it is allowed. */
export type AskCameraPermission = () => Promise<boolean>;
