import { Image as ExpoImage } from 'expo-image';

import type { ImageProps, PrefetchOptions } from './types';

export function Image({ uri, headers, fallback, blurhash, onError, ...props }: ImageProps) {
  const placeholder = blurhash ? { blurhash } : undefined;
  return (
    <ExpoImage
      source={uri ? { uri, headers } : fallback}
      placeholder={placeholder}
      placeholderContentFit="cover"
      // Android reads all pictures on four threads, the network's too, and the oldest first. Otherwise a photo that is being edited would
      // wait until a whole list has its own.
      priority={uri?.startsWith('http') ? 'low' : 'normal'}
      // While a picture has a blurhash but no address yet, the library reports it as failed.
      onError={uri ? onError : undefined}
      {...props}
    />
  );
}

/** Loads an address ahead of time. Rejects when there is no picture to be had. */
export async function prefetchImage(address: string, { headers }: PrefetchOptions = {}): Promise<void> {
  const fetched = await ExpoImage.prefetch(address, { headers, cachePolicy: 'disk' });
  if (!fetched) throw new Error('The image was not fetched.');
}

/** The file in which the view keeps what it loaded from an address. The system may delete it at any time. */
export async function cachedImage(address: string): Promise<string | null> {
  const path = await ExpoImage.getCachePathAsync(address);
  return path && (path.startsWith('file://') ? path : `file://${path}`);
}

/** Rejects when the system refuses, as it does while the app has no window. */
export async function clearImageCaches(): Promise<void> {
  const cleared = await Promise.all([ExpoImage.clearMemoryCache(), ExpoImage.clearDiskCache()]);
  if (cleared.includes(false)) throw new Error('The image caches were not cleared.');
}
