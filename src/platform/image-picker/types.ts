export interface PickedImage {
  /** A copy in the app's cache, which the caller removes. */
  uri: string;
  /** Pixels. Not above 0 for a file that is no picture. */
  width: number;
  height: number;
  fileName: string | null;
  exif: Record<string, unknown> | null;
}

/**
 * Lets the user choose up to `limit` pictures, and answers them unchanged, in the order chosen. Cancelling gives an empty
 * list. A browser opens its picker only just after a tap.
 */
export type PickImages = (limit: number) => Promise<PickedImage[]>;
