/*
 * Checks what is left of the photo cache's upkeep against a real database, file store and local
 * server: clearing everything despite a failure, reading and limiting the budget, and counting
 * photos loaded ahead.
 */
import { files } from '@/platform/files';
import { imageFaults } from '@/platform/image/index.node';
import { insertRow } from '@/shared/db/sql';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { secureStore } from '@/shared/secure/storage';
import { TestServer } from '@/testing/http-server';

import { cacheFoto, clearAllCache, getCacheBudget, getCacheStats, setCacheBudget } from './cache-gambar';

const BUDGET_KEY = 'dorirur.fotoCache.budgetBytes';

afterAll(resetDbConnection);

test('an image view that keeps its caches does not save the rest', async () => {
  await initDatabase();
  const photo = { content_type: 'image/jpeg', size_bytes: 1, created_at: 0, last_access_at: 0 };
  for (const content_hash of ['a', 'b']) await insertRow(getDb(), 'foto_cache', { content_hash, ...photo });
  await insertRow(getDb(), 'foto_cache_urls', { url: 'u', content_hash: 'a', cached_at: 0 });
  await files.writeText(`${files.documents}foto-cache/a`, 'isi');

  // Makes clearing the image view's caches fail; the tables and the old folder must be emptied all
  // the same.
  imageFaults.add(/clear/);
  // The 2 are the photos "a" and "b"; the deleted address isn't counted. The second call finds no
  // rows left, so it returns 0.
  expect(await clearAllCache()).toBe(2);
  expect(await clearAllCache()).toBe(0);
  expect(await files.info(`${files.documents}foto-cache/`)).toBeNull();
});

// Leading digits are enough, so "60000000 byte" is read as 60000000. Text without a number, zero
// and negative values give the default of 500 × 1024 × 1024 = 524288000.
test.each([
  [null, 524_288_000],
  ['banyak', 524_288_000],
  ['0', 524_288_000],
  ['-5', 524_288_000],
  ['60000000 byte', 60_000_000],
])('the budget stored as %j is %j bytes', async (stored, expected) => {
  await (stored === null ? secureStore.remove(BUDGET_KEY) : secureStore.set(BUDGET_KEY, stored));
  expect(await getCacheBudget()).toBe(expected);
});

// 10000000 is below 50 × 1024 × 1024 = 52428800, so the limit is what gets stored, as text.
test('the budget never goes below 50 MiB', async () => {
  await setCacheBudget(10_000_000);
  expect(await secureStore.get(BUDGET_KEY)).toBe('52428800');
});

// The first photo counts as a write and the 404 as an error. The empty address returns before
// anything is loaded, so it changes neither figure.
test('photos loaded ahead of time are counted until everything is cleared', async () => {
  const server = new TestServer();
  await server.open();
  expect(await cacheFoto(`${server.url}/foto/a.jpg`)).toBe(`${server.url}/foto/a.jpg`);
  server.replyJson(404, {});
  expect(await cacheFoto(`${server.url}/foto/b.jpg`)).toBeNull();
  expect(await cacheFoto('')).toBeNull();
  await server.close();
  expect(await getCacheStats()).toMatchObject({ writes: 1, errors: 1, hits: 0, hitRatePct: 0 });
  await clearAllCache();
  expect(await getCacheStats()).toMatchObject({ writes: 0, errors: 0 });
});
