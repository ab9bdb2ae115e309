import { useEffect, useEffectEvent, useMemo, useState } from 'react';

import { Image as ExpoImage } from 'expo-image';

import { readFile } from '../files/index.web';
import type { ImageProps, PrefetchOptions } from './types';

const NOTHING_SHOWN = { uri: '', address: '' };

/** A browser shows the app's own files only under a temporary address. Null until there is one. */
function useShownAddress(uri: string, onError?: () => void): string | null {
  const isFile = uri.startsWith('file://');
  const [shown, setShown] = useState(NOTHING_SHOWN);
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
      // The same file may be asked for again, and must not be shown under the revoked address then.
      setShown(NOTHING_SHOWN);
      if (address) URL.revokeObjectURL(address);
    };
  }, [uri, isFile]);

  if (!isFile) return uri;
  return shown.uri === uri ? shown.address : null;
}

export function Image({ uri, headers, fallback, blurhash, ...props }: ImageProps) {
  const address = useShownAddress(uri ?? '', props.onError);
  // With headers, the library asks anew for each new object, also when it holds the same.
  const headersText = JSON.stringify(headers ?? null);
  const source = useMemo(() => {
    const sent = JSON.parse(headersText) as Record<string, string> | null;
    return address ? { uri: address, headers: sent ?? undefined } : null;
  }, [address, headersText]);
  const placeholder = useMemo(() => (blurhash ? { blurhash } : undefined), [blurhash]);
  // Without a source, the library takes the placeholder for the picture and reports it as loaded.
  const { onLoad, onLoadEnd, onLoadStart: _, ...others } = props;
  return (
    <ExpoImage
      source={uri ? source : fallback}
      placeholder={placeholder}
      placeholderContentFit="cover"
      draggable={false}
      {...(source && { onLoad, onLoadEnd })}
      {...others}
    />
  );
}

/** Fills the browser's own cache. */
export async function prefetchImage(address: string, { headers }: PrefetchOptions = {}): Promise<void> {
  const fetched = headers ? await fetchWhole(address, headers) : await ExpoImage.prefetch(address);
  if (!fetched) throw new Error('The image was not fetched.');
}

/** The library's own way can't send headers. */
async function fetchWhole(address: string, headers: Record<string, string>): Promise<boolean> {
  const answer = await fetch(address, { headers });
  await answer.blob();
  return answer.ok;
}

/** A browser gives no access to its image cache, so there is never a file. */
export const cachedImage = (_address: string): Promise<string | null> => Promise.resolve(null);

/** The view keeps nothing here, and what the browser itself keeps is out of a page's reach. */
export async function clearImageCaches(): Promise<void> {}
