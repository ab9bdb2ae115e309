import { useQuery } from '@tanstack/react-query';
import { createContext, use, useEffect, useMemo, useState, type ReactNode } from 'react';

import { DAY_MS } from '@/shared/util/durasi';

import {
  ambilFotoMeta,
  buildFotoMetaIndex,
  FOTO_META_INDEX_KOSONG,
  lookupFotoMetaBlurhash,
  type FotoMeta,
  type FotoMetaRef,
} from './foto-meta';

const JEDA_MS = 100;
const TANPA_META: FotoMeta = {};

/** Fetches the blurhashes of a set of photos in one request. It waits a moment first, because the list often changes. */
export function useFotoMetaBatch(storageUrls: readonly (string | null | undefined)[], token: string | null): FotoMeta {
  const daftar = JSON.stringify([...new Set(storageUrls.filter((url): url is string => !!url))].sort());
  const [urls, setUrls] = useState<string[]>([]);
  useEffect(() => {
    const timer = setTimeout(() => setUrls(JSON.parse(daftar) as string[]), JEDA_MS);
    return () => clearTimeout(timer);
  }, [daftar]);

  const { data } = useQuery({
    queryKey: ['foto-meta', urls],
    queryFn: () => ambilFotoMeta(urls, token),
    // The token is read after the first render. A request without it would be refused, and that cached for a day.
    enabled: urls.length > 0 && token !== null,
    staleTime: DAY_MS,
    gcTime: DAY_MS,
  });
  return data ?? TANPA_META;
}

const Indeks = createContext(FOTO_META_INDEX_KOSONG);

interface Props {
  records: readonly FotoMetaRef[];
  authToken: string | null;
  children: ReactNode;
}

/** Gives each `CachedImage` inside it a blurred preview of its photo. */
export function FotoMetaProvider({ records, authToken, children }: Props) {
  const meta = useFotoMetaBatch(
    records.map(({ storageUrl }) => storageUrl),
    authToken,
  );
  const indeks = useMemo(() => buildFotoMetaIndex(records, meta), [records, meta]);
  return <Indeks value={indeks}>{children}</Indeks>;
}

export function useFotoMetaBlurhash(url: string | null | undefined): string | undefined {
  return lookupFotoMetaBlurhash(use(Indeks), url);
}
