import { env } from '@/config/env';

/** One photo of a screen. */
export interface FotoMetaRef {
  /** As it is stored on the record: the server knows the photo by it. */
  storageUrl: string;
  /** The address under which the screen shows it. */
  proxyUrl?: string | null;
}

/** The server's answer, by stored address. */
export type FotoMeta = Readonly<Record<string, { blurhash?: unknown } | null | undefined>>;

/** Blurhashes by address. */
export interface FotoMetaIndex {
  byProxy: ReadonlyMap<string, string>;
  byStorage: ReadonlyMap<string, string>;
}

export const FOTO_META_INDEX_KOSONG: FotoMetaIndex = { byProxy: new Map(), byStorage: new Map() };

const tanpaKueri = (url: string) => url.replace(/\?.*/s, '');

export function buildFotoMetaIndex(records: readonly FotoMetaRef[], meta: FotoMeta): FotoMetaIndex {
  const byProxy = new Map<string, string>();
  const byStorage = new Map<string, string>();
  for (const { storageUrl, proxyUrl } of records) {
    const blurhash = meta[storageUrl]?.blurhash;
    if (typeof blurhash !== 'string' || !blurhash) continue;
    byStorage.set(storageUrl, blurhash);
    if (proxyUrl) byProxy.set(proxyUrl, blurhash).set(tanpaKueri(proxyUrl), blurhash);
  }
  return { byProxy, byStorage };
}

/** Also finds a photo that is asked for in another width or version. */
export function lookupFotoMetaBlurhash(
  { byProxy, byStorage }: FotoMetaIndex,
  url: string | null | undefined,
): string | undefined {
  if (!url) return undefined;
  const polos = tanpaKueri(url);
  return byProxy.get(url) ?? byProxy.get(polos) ?? byStorage.get(url) ?? byStorage.get(polos);
}

/** Fetches without the app's API client, so that a refusal neither ends the session nor is logged as a failure. */
export async function ambilFotoMeta(urls: readonly string[], token: string | null): Promise<FotoMeta> {
  if (urls.length === 0) return {};
  const answer = await fetch(`${env.apiUrl}/api/foto-meta/batch`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', ...(token && { authorization: `Bearer ${token}` }) },
    body: JSON.stringify({ urls }),
  });
  return answer.ok ? (((await answer.json()) as FotoMeta | null) ?? {}) : {};
}
