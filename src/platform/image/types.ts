import type { ImageStyle, StyleProp } from 'react-native';

export interface ImageProps {
  /** A "file://" address of the app's own files, or one that the network answers. */
  uri: string;
  /** For the network, such as the session's. */
  headers?: Readonly<Record<string, string>>;
  style?: StyleProp<ImageStyle>;
  contentFit?: 'cover' | 'contain';
  accessibilityLabel?: string;
  /** Milliseconds in which the picture fades in. */
  transition?: number;
  /** Also ready to be drawn again, for small pictures that come and go. */
  cachePolicy?: 'memory-disk';
  /** Tells the picture's own size. */
  onLoad?: (event: { source: { width: number; height: number } }) => void;
  onError?: () => void;
}
