import { databaseFaults } from '@/platform/database/index.node';
import { cacheCredential } from '@/shared/auth/offline-auth';
import { initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { testUser } from '@/testing/sign-in';

import { hitungAntreanAkunLain, ringkasJumlah } from './antrean-akun-lain';

beforeAll(async () => {
  let clock = 0;
  jest.spyOn(performance, 'now').mockImplementation(() => (clock += 1000));
  await cacheCredential('budi', 'rahasia-1', testUser({ id: 'budi', name: 'Budi', email: 'budi@kantor.example' }));
  await initDatabase();

  for (const status of ['pending', 'in_flight', 'failed_permanent']) await queueMutation('citra', { status });
  for (const status of ['conflict', 'suspect', 'sync_scheduled', 'dropped']) await queueMutation('citra', { status });
  for (const status of ['pending', 'in_progress', 'failed', 'success']) await queuePhoto('budi', { status });
  await queueMutation('budi');
  await queueMutation('saya');
  await queuePhoto(null);
});
afterAll(resetDbConnection);

test('unsent work of others is listed by its owner, the largest queue first', async () => {
  const budi = { userId: 'budi', nama: 'Budi', email: 'budi@kantor.example', laporan: 1, foto: 3 };
  const citra = { userId: 'citra', nama: null, email: null, laporan: 3, foto: 0 };
  expect(await hitungAntreanAkunLain('saya')).toEqual([budi, citra]);
  expect((await hitungAntreanAkunLain(null)).map(({ userId }) => userId)).toEqual(['budi', 'citra', 'saya']);
  expect([budi, citra].map(ringkasJumlah)).toEqual(['1 laporan · 3 foto', '3 laporan']);
});

test('a table that cannot be read leaves what the other one says', async () => {
  databaseFaults.add(/mutation_queue/);
  expect(await hitungAntreanAkunLain('saya')).toMatchObject([{ userId: 'budi', laporan: 0, foto: 3 }]);
  databaseFaults.clear();
});
