import type { Ikon } from '@/shared/ui/ikon';

export interface LightboxImage {
  /** An address on the server, or a file on the phone. */
  url: string;
  /** Stands above the photo. */
  label?: string;
  /** Stands under it, on at most two lines. */
  meta?: string;
  blurhash?: string;
}

/** A button that a screen adds under the photo. */
export interface LightboxAksi {
  /** Differs from the labels of the other buttons. */
  label: string;
  /** Runs when the lightbox has closed. */
  onPress: () => void;
  Icon?: Ikon;
  bahaya?: boolean;
}
