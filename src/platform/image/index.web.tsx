import { Image as ExpoImage } from 'expo-image';
import { useEffect, useEffectEvent, useMemo, useState } from 'react';

import { readFile } from '../files/index.web';
import type { ImageProps, PrefetchOptions } from './types';

type RequestHeaders = ImageProps['headers'];

async function fetchPicture(address: string, headers: RequestHeaders, signal?: AbortSignal): Promise<Blob> {
  const answer = await fetch(address, { headers, signal });
  if (!answer.ok) throw new Error('The image was not fetched.');
  return answer.blob();
}

/**
 * Starting a request is slow in a browser. After this pause it no longer holds up the drawing of a list, and a row that
 * was scrolled past in the meantime asks for nothing.
 */
const FETCH_DELAY_MS = 50;

async function fetchSoon(address: string, headers: RequestHeaders, signal: AbortSignal): Promise<Blob> {
  await new Promise((resolve) => setTimeout(resolve, FETCH_DELAY_MS));
  signal.throwIfAborted();
  return fetchPicture(address, headers, signal);
}

const NOTHING_SHOWN = { uri: '', address: '' };

/**
 * A browser shows the app's own files, and what needs headers, only under a temporary address. Null until there is one.
 * The library could fetch with headers too, but it never frees what it has fetched.
 */
function useShownAddress(uri: string, headers: RequestHeaders, onError?: () => void): string | null {
  const isFile = uri.startsWith('file://');
  const isIndirect = isFile || (uri !== '' && headers !== undefined);
  const [shown, setShown] = useState(NOTHING_SHOWN);
  const [returns, setReturns] = useState(0);
  const fail = useEffectEvent(() => onError?.());
  const load = useEffectEvent((from: string, signal: AbortSignal) =>
    isFile ? readFile(from.replace(/\?.*/, '')) : fetchSoon(from, headers, signal),
  );

  useEffect(() => {
    if (!isIndirect) return;
    let address: string | null = null;
    const loading = new AbortController();
    load(uri, loading.signal).then(
      (picture) => {
        if (loading.signal.aborted) return;
        address = URL.createObjectURL(picture);
        setShown({ uri, address });
      },
      () => {
        if (loading.signal.aborted) return;
        fail();
        // Android does this by itself: what failed without a network is asked for again when there is one.
        const again = () => setReturns((count) => count + 1);
        window.addEventListener('online', again, { once: true, signal: loading.signal });
      },
    );
    return () => {
      loading.abort();
      if (!address) return;
      URL.revokeObjectURL(address);
      // A reused row may come back to this picture before another one has loaded.
      setShown(NOTHING_SHOWN);
    };
  }, [uri, isIndirect, returns]);

  if (!isIndirect) return uri;
  return shown.uri === uri ? shown.address : null;
}

export function Image({ uri, headers, fallback, blurhash, ...props }: ImageProps) {
  const address = useShownAddress(uri ?? '', headers, props.onError);
  const source = useMemo(() => (address ? { uri: address } : null), [address]);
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
      // Most photos stand in a button that names them. Without an empty text, a screen reader would read the address.
      accessibilityLabel={others.accessibilityLabel ?? ''}
    />
  );
}

/** Fills the browser's own cache. The library's way can't send headers. */
export async function prefetchImage(address: string, { headers }: PrefetchOptions = {}): Promise<void> {
  if (headers) await fetchPicture(address, headers);
  else if (!(await ExpoImage.prefetch(address))) throw new Error('The image was not fetched.');
}

/** A browser gives no access to its image cache, so there is never a file. */
export const cachedImage = (_address: string): Promise<string | null> => Promise.resolve(null);

/** The view keeps nothing here, and what the browser itself keeps is out of a page's reach. */
export async function clearImageCaches(): Promise<void> {}
