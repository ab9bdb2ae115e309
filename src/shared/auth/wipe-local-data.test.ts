import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { insertRow } from '@/shared/db/sql';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { setLogSink } from '@/shared/monitoring/log';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { queueMutation } from '@/testing/outbox-rows';

import { wipeLocalDataOnLogout } from './wipe-local-data';

const VIEWED = ['offline_downloads', 'sync_status', 'digest_notifications', 'foto_cache', 'foto_cache_urls'];
const VIEWED_FILES = ['offline-foto/a.jpg', 'offline-downloads/b.json', 'profile-avatar.jpg', 'foto-cache/c'];
const KEPT_FILES = ['foto-queue/d.jpg', 'draft-photos/e.jpg'];

const count = async (table: string) => (await getDb().first<{ n: number }>(`SELECT COUNT(*) AS n FROM ${table}`))!.n;
const remaining = async (names: string[]) => {
  const found = await Promise.all(names.map(async (name) => (await files.info(files.documents + name)) && name));
  return found.filter(Boolean);
};

beforeEach(async () => {
  await initDatabase();
  const times = { created_at: 0, last_access_at: 0 };
  for (const id of ['u1', 'u2']) {
    const pinned = { kind: 'temuan', resource_id: 't1', data: '{}', pinned_at: 0, last_accessed_at: 0 };
    await insertRow(getDb(), 'offline_downloads', { id, user_id: id, ...pinned });
  }
  await insertRow(getDb(), 'sync_status', {
    resource_type: 'a',
    resource_id: 'b',
    user_id: 'u1',
    status: 'c',
    updated_at: 0,
  });
  await insertRow(getDb(), 'digest_notifications', { id: 'd', user_id: 'u1', kind: 'e', message: 'f', created_at: 0 });
  await insertRow(getDb(), 'foto_cache', { content_hash: 'h', content_type: 'image/jpeg', size_bytes: 1, ...times });
  await insertRow(getDb(), 'foto_cache_urls', { url: 'u', content_hash: 'h', cached_at: 0 });
  for (const name of [...VIEWED_FILES, ...KEPT_FILES]) await files.writeText(files.documents + name, 'isi');
  await secureStore.set(SECURE_KEYS.profileAvatarUri, 'file:///profile-avatar.jpg');
});
afterAll(resetDbConnection);

test('what was fetched to be looked at goes, of all users; what still has to be sent stays', async () => {
  await queueMutation('u1');
  await wipeLocalDataOnLogout();
  expect(await Promise.all(VIEWED.map(count))).toEqual([0, 0, 0, 0, 0]);
  expect(await count('mutation_queue')).toBe(1);
  expect(await remaining([...VIEWED_FILES, ...KEPT_FILES])).toEqual(KEPT_FILES);
  expect(await secureStore.get(SECURE_KEYS.profileAvatarUri)).toBeNull();
});

test('a step that fails is counted and holds up no other', async () => {
  const logged: unknown[] = [];
  const undo = setLogSink(({ context }) => logged.push(context));
  databaseFaults.add(/digest_notifications/);
  await wipeLocalDataOnLogout();
  databaseFaults.clear();
  undo();
  expect(logged.at(-1)).toEqual({ langkah: 8, gagal: 1 });
  expect(await Promise.all(VIEWED.map(count))).toEqual([0, 0, 1, 0, 0]);
  expect(await remaining(VIEWED_FILES)).toEqual([]);
});
