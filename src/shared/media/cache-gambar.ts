import { files } from '@/platform/files';
import { clearImageCaches, prefetchImage } from '@/platform/image';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { secureStore } from '@/shared/secure/storage';

/** Left by the photo cache of an earlier version. */
const FOLDER_LAMA = `${files.documents}foto-cache/`;

const BUDGET_KEY = 'dorirur.fotoCache.budgetBytes';
const MIB = 1024 * 1024;
const DEFAULT_BUDGET = 500 * MIB;
const SMALLEST_BUDGET = 50 * MIB;

let counted = { writes: 0, errors: 0 };

/** How much the photos shown on screens may take, in bytes. Only a figure to show: the image view sees to its own cache. */
export async function getCacheBudget(): Promise<number> {
  const stored = Number.parseInt((await secureStore.get(BUDGET_KEY)) ?? '', 10);
  return stored > 0 ? stored : DEFAULT_BUDGET;
}

/** @public The app itself doesn't call it. */
export async function setCacheBudget(bytes: number): Promise<void> {
  await secureStore.set(BUDGET_KEY, String(Math.max(SMALLEST_BUDGET, bytes)));
}

/** Deletes the earlier version's cache folder; the image view trims its own cache. Never fails. */
export async function evictToBudget(): Promise<void> {
  await files.remove(FOLDER_LAMA).catch(() => {});
}

/** Forgets every photo that was fetched to be shown. Returns how many the old cache had listed. Never fails. */
export async function clearAllCache(): Promise<number> {
  try {
    await clearImageCaches();
  } catch (failure) {
    log.warn('[foto-cache] clearDiskCache failed', { err: failureText(failure) });
  }
  // Addresses refer to photos, so they go first.
  await getDb()
    .run('DELETE FROM foto_cache_urls')
    .catch(() => {});
  const jumlah = await getDb()
    .run('DELETE FROM foto_cache')
    .then(
      ({ changes }) => changes,
      () => 0,
    );
  await evictToBudget();
  counted = { writes: 0, errors: 0 };
  return jumlah;
}

/** Figures that only the earlier cache had. The image view doesn't report them. */
const UNKNOWN = {
  hits: 0,
  misses: 0,
  hitRatePct: 0,
  dedupHits: 0,
  dedupRatioPct: 0,
  entries: 0,
  urlMappings: 0,
  sizeBytes: 0,
};

export type FotoCacheStats = typeof UNKNOWN & typeof counted & { budgetBytes: number };

export async function getCacheStats(): Promise<FotoCacheStats> {
  return { ...UNKNOWN, ...counted, budgetBytes: await getCacheBudget() };
}

/**
 * Loads a photo ahead of time. Returns its address, or null when that failed.
 * @public The app itself doesn't call it.
 */
export async function cacheFoto(url: string): Promise<string | null> {
  if (!url) return null;
  try {
    await prefetchImage(url);
    counted.writes += 1;
    return url;
  } catch (failure) {
    counted.errors += 1;
    log.warn('[foto-cache] prefetch failed', { err: failureText(failure), url });
    return null;
  }
}

/**
 * The image view finds its photos by itself: there is no list to answer from.
 * @public The app itself doesn't call it.
 */
export const getCachedFoto = (_url: string): Promise<string | null> => Promise.resolve(null);
