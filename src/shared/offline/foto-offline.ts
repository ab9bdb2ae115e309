import { env } from '@/config/env';
import { files } from '@/platform/files';
import { cachedImage } from '@/platform/image';
import { headerSesi } from '@/shared/auth/header-sesi';
import { awalGambar, PANJANG_AWAL_GAMBAR } from '@/shared/media/berkas-foto';
import { FOTO_OFFLINE } from '@/shared/media/folder-foto';
import { fnv1a } from '@/shared/util/fnv';

const DATA_ADDRESS = 'data:image/jpeg;base64,';

/** The server and the photo host hand out the same photos: one address for both. */
export function canonicalizeUrl(url: string): string {
  const onServer = `${env.apiUrl}/foto/`;
  if (url.startsWith(env.cdnUrl) || !url.startsWith(onServer)) return url;
  return `${env.cdnUrl}/foto/${url.slice(onServer.length)}`;
}

/** Where the photo of an address is kept, whether it's there or not: whoever knows the address finds the file. */
export function offlineFotoPath(url: string): string {
  const canonical = canonicalizeUrl(url);
  return `${FOTO_OFFLINE}${fnv1a(canonical)}${fnv1a(canonical, 0xcbf29ce4)}.jpg`;
}

async function isPresent(uri: string): Promise<boolean> {
  const info = await files.info(uri);
  return info !== null && info.size > 0;
}

/** The server has answered a request for a photo with this status. */
export class PhotoRefusedError extends Error {
  constructor(readonly status: number) {
    super(`unduh foto gagal (${status})`);
  }
}

async function download(url: string, uri: string, headers?: Record<string, string>): Promise<string> {
  const unchecked = `${uri}.unduh`;
  const status = await files.download(url, unchecked, { headers: headers ?? (await headerSesi(url)) });
  if (status !== 200) throw new PhotoRefusedError(status);
  // A Wi-Fi network that wants a sign-in answers every request with a page of its own.
  if (!awalGambar(await files.readPart(unchecked, 0, PANJANG_AWAL_GAMBAR))) {
    await files.remove(unchecked);
    throw new Error('unduh foto gagal (bukan gambar)');
  }
  await files.move(unchecked, uri);
  return uri;
}

/** Two records may name the same photo, and be saved at the same time. */
const running = new Map<string, Promise<string>>();

/** Returns the photo's file, which is fetched only when it isn't there yet. */
export async function downloadToCache(url: string, headers?: Record<string, string>): Promise<string> {
  const uri = offlineFotoPath(url);
  if (await isPresent(uri)) return uri;
  const fetching = running.get(uri) ?? download(url, uri, headers).finally(() => running.delete(uri));
  running.set(uri, fetching);
  return fetching;
}

/** Returns null instead of failing: a photo that can't be read counts as missing. */
async function orNull<Result>(work: () => Promise<Result>): Promise<Result | null> {
  try {
    return await work();
  } catch {
    return null;
  }
}

export const offlineFotoUri = (url: string): Promise<string | null> =>
  orNull(async () => {
    const uri = offlineFotoPath(url);
    return (await isPresent(uri)) ? uri : null;
  });

/** @public The app itself doesn't call it. */
export const hasLocalFoto = async (url: string): Promise<boolean> => (await offlineFotoUri(url)) !== null;

/** Returns the picture as a "data:" address. @public The app itself doesn't call it. */
export const readOfflineFotoDataUrl = (url: string): Promise<string | null> =>
  orNull(async () => {
    const uri = await offlineFotoUri(url);
    return uri && DATA_ADDRESS + (await files.readBase64(uri));
  });

/** A photo that is there already stays as it is. */
export const writeBase64ToCache = (url: string, base64: string): Promise<string | null> =>
  orNull(async () => {
    const uri = offlineFotoPath(url);
    if (!(await isPresent(uri))) await files.writeBase64(uri, base64);
    return uri;
  });

const findInImageCache = async (url: string) => (await cachedImage(url)) ?? (await cachedImage(canonicalizeUrl(url)));

/** Copies a photo out of the image view's cache, if a screen has shown it before. */
export const offlineFotoUriDariCacheGambar = (url: string): Promise<string | null> =>
  orNull(async () => {
    const cached = await findInImageCache(url);
    if (!cached) return null;
    const uri = offlineFotoPath(url);
    const copying = async () => {
      if (!(await isPresent(uri))) await files.copy(cached, uri);
      return uri;
    };
    // With a full disk, the image view's own file still serves.
    return copying().catch(() => cached);
  });

/** The same, but returns a "data:" address. @public The app itself doesn't call it. */
export const readOfflineFotoFromImageCache = (url: string): Promise<string | null> =>
  orNull(async () => {
    const cached = await findInImageCache(url);
    if (!cached) return null;
    const base64 = await files.readBase64(cached);
    void writeBase64ToCache(url, base64);
    return DATA_ADDRESS + base64;
  });
