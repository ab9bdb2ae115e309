import { Image as ExpoImage } from 'expo-image';

import type { ImageProps } from './types';

export function Image({ uri, ...props }: ImageProps) {
  return <ExpoImage source={uri} {...props} />;
}

/** Rejects when the system refuses, as it does while the app has no window. */
export async function clearImageCaches(): Promise<void> {
  const cleared = await Promise.all([ExpoImage.clearMemoryCache(), ExpoImage.clearDiskCache()]);
  if (cleared.includes(false)) throw new Error('The image caches were not cleared.');
}
