import type { ImageStyle, StyleProp } from 'react-native';

export interface ImageProps {
  /** A "file://" address of the app's own files, or one that the network answers. */
  uri: string;
  style?: StyleProp<ImageStyle>;
  contentFit?: 'cover' | 'contain';
  accessibilityLabel?: string;
  onError?: () => void;
}
