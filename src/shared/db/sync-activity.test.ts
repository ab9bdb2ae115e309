import { databaseFaults } from '@/platform/database/index.node';
import { secureStoreFaults, secrets } from '@/platform/secure-store/index.node';
import { wipeTestPhone } from '@/platform/test-phone';

import { getDb, initDatabase, resetDbConnection } from './sqlite';
import { getLastSuccessAt, listRecentActivity, recordActivity } from './sync-activity';

const LAST_SUCCESS = 'dorirur.sync.lastSuccessAt';

beforeEach(async () => {
  wipeTestPhone();
  await initDatabase();
});
afterEach(async () => {
  databaseFaults.clear();
  secureStoreFaults.clear();
  await resetDbConnection();
});

test('the newest 200 events are kept, newest first', async () => {
  jest.spyOn(Date, 'now').mockReturnValue(1_767_225_600_000);
  await Promise.all(Array.from({ length: 201 }, (_, i) => recordActivity('foto_upload', true, { ref: `t${i}` })));
  const rows = await listRecentActivity(1000);
  expect(rows).toHaveLength(200);
  expect(rows[199]!.ref).toBe('t1');
  expect(await listRecentActivity(1)).toEqual([
    { id: 201, kind: 'foto_upload', ok: 1, message: null, ref: 't200', at: 1_767_225_600_000 },
  ]);
  expect(await listRecentActivity()).toHaveLength(50);
  expect(await getLastSuccessAt()).toBe(1_767_225_600_000);
});

test('only a success that was recorded counts as the last one', async () => {
  await recordActivity('watermark_failed', false, { message: 'Foto terkirim tanpa cap' });
  expect(await listRecentActivity()).toMatchObject([{ ok: 0, message: 'Foto terkirim tanpa cap' }]);
  databaseFaults.add(/^DELETE FROM sync_activity/);
  await recordActivity('foto_upload', true);
  expect(await getDb().all('SELECT kind FROM sync_activity')).toEqual([{ kind: 'watermark_failed' }]);
  expect(await getLastSuccessAt()).toBeNull();
});

test.each([
  ['1767225600000', 1_767_225_600_000],
  ['17x', 17],
  ['kemarin', null],
  ['', null],
])('the stored time "%s" reads as %s', async (stored, time) => {
  secrets.set(LAST_SUCCESS, stored);
  expect(await getLastSuccessAt()).toBe(time);
});

test('a phone that cannot store disturbs nobody', async () => {
  databaseFaults.add(/sync_activity/);
  await expect(recordActivity('foto_upload', true)).resolves.toBeUndefined();
  await expect(listRecentActivity()).resolves.toEqual([]);
  databaseFaults.clear();
  secureStoreFaults.add(/^set/);
  await expect(recordActivity('foto_upload', true)).resolves.toBeUndefined();
});
