import type { ImageRequireSource, ImageStyle, StyleProp } from 'react-native';

export interface ImageProps {
  /** A "file://" address of the app's own files, or one that the network answers. A query tells a file's versions apart. */
  uri: string | null;
  /** Shown while there is no address: a picture that comes with the app. */
  fallback?: ImageRequireSource;
  /** Shown blurred, over the whole view, until the picture is there. */
  blurhash?: string | null;
  /** Changes when a reused row of a list gets another picture, so that the old one doesn't show meanwhile. */
  recyclingKey?: string | null;
  /** For the network, such as the session's. */
  headers?: Readonly<Record<string, string>>;
  style?: StyleProp<ImageStyle>;
  contentFit?: 'cover' | 'contain' | 'fill' | 'scale-down';
  accessibilityLabel?: string;
  /** Milliseconds in which the picture fades in. */
  transition?: number;
  /** Also ready to be drawn again, for small pictures that come and go. */
  cachePolicy?: 'memory-disk';
  /** Tells the picture's own size. */
  onLoad?: (event: { source: { width: number; height: number } }) => void;
  onError?: () => void;
  /** Not in a browser. */
  onLoadStart?: () => void;
  /** After a success, and on some platforms also after a failure. */
  onLoadEnd?: () => void;
}

export interface PrefetchOptions {
  headers?: Readonly<Record<string, string>>;
}
