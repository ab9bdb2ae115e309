import { files } from '@/platform/files';
import { imageFaults } from '@/platform/image/index.node';
import { initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { insertRow } from '@/shared/mutation-queue/test-rows';

import { clearAllCache } from './foto-cache';

afterAll(resetDbConnection);

test('an image view that keeps its caches does not save the rest', async () => {
  await initDatabase();
  const photo = { content_type: 'image/jpeg', size_bytes: 1, created_at: 0, last_access_at: 0 };
  for (const content_hash of ['a', 'b']) await insertRow('foto_cache', { content_hash, ...photo });
  await insertRow('foto_cache_urls', { url: 'u', content_hash: 'a', cached_at: 0 });
  await files.writeText(`${files.documents}foto-cache/a`, 'isi');

  imageFaults.add(/clear/);
  expect(await clearAllCache()).toBe(2);
  expect(await clearAllCache()).toBe(0);
  expect(await files.info(`${files.documents}foto-cache/`)).toBeNull();
});
