import { useEffect, useEffectEvent, useMemo, useState } from 'react';

import { Image as ExpoImage } from 'expo-image';

import { readFile } from '../files/index.web';
import type { ImageProps } from './types';

/** A browser shows the app's own files only under a temporary address. Null until there is one. */
function useShownAddress(uri: string, onError?: () => void): string | null {
  const isFile = uri.startsWith('file://');
  const [shown, setShown] = useState({ uri: '', address: '' });
  const fail = useEffectEvent(() => onError?.());

  useEffect(() => {
    if (!isFile) return;
    let address: string | null = null;
    let isWanted = true;
    readFile(uri).then(
      (file) => {
        if (!isWanted) return;
        address = URL.createObjectURL(file);
        setShown({ uri, address });
      },
      () => isWanted && fail(),
    );
    return () => {
      isWanted = false;
      if (address) URL.revokeObjectURL(address);
    };
  }, [uri, isFile]);

  if (!isFile) return uri;
  return shown.uri === uri ? shown.address : null;
}

export function Image({ uri, headers, ...props }: ImageProps) {
  const address = useShownAddress(uri, props.onError);
  // With headers, the library asks anew for each new object.
  const source = useMemo(() => address && { uri: address, headers }, [address, headers]);
  return <ExpoImage source={source} {...props} />;
}

export async function prefetchImage(address: string): Promise<void> {
  if (!(await ExpoImage.prefetch(address))) throw new Error('The image was not fetched.');
}

/** Only the browser itself keeps pictures, and hands none out. */
export const cachedImage = (_address: string): Promise<string | null> => Promise.resolve(null);

/** The view keeps nothing here, and what the browser itself keeps is out of a page's reach. */
export async function clearImageCaches(): Promise<void> {}
