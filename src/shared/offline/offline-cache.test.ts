import { databaseFaults } from '@/platform/database/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { insertRow } from '@/shared/db/sql';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { markStatus } from '@/shared/mutation-queue/queue/hasil';
import { initNetListener } from '@/shared/network/net';
import { DAY_MS, HOUR_MS } from '@/shared/util/durasi';
import { queueMutation } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { markLacking } from './copies';
import { dropGone, readCachedList, scheduleListCache } from './list-cache';
import {
  bacaSalinan,
  buangSalinan,
  cacheDetail,
  cacheMutationSnapshot,
  purgeForeignUsers,
  removeCached,
  simpanSalinan,
  ubahSalinan,
} from './offline-cache';
import { getOfflineData, runCleanup } from './service';
import { OFFLINE_RETENTION_MS } from './write-cache';

const NOW = Date.UTC(2026, 0, 5, 8);

const stored = async () => {
  const rows = await getDb().all<{ id: string; data: string }>('SELECT id, data FROM offline_downloads ORDER BY id');
  return Object.fromEntries(rows.map(({ id, data }) => [id, JSON.parse(data) as unknown]));
};

beforeEach(async () => {
  jest.useFakeTimers({ now: NOW });
  await initDatabase();
  await getDb().run('DELETE FROM offline_downloads');
  await getDb().run('DELETE FROM mutation_queue');
  signIn(null);
  signIn('u1');
});
afterEach(() => databaseFaults.clear());
afterAll(resetDbConnection);

describe('a change', () => {
  const change = (snapshot: object) => ubahSalinan(Date.now(), [['temuan', 't1', () => snapshot]]);

  test('that creates a record keeps it whole, and the report alone for the list', async () => {
    const data = { laporan: { id: 't1' }, anak: [1] };
    await cacheMutationSnapshot(getDb(), 'u1', { kind: 'temuan', resourceId: 't1', data });
    expect(await stored()).toEqual({
      'temuan:t1': { laporan: { id: 't1' }, anak: [1] },
      'temuan#list:t1': { id: 't1' },
    });
  });

  test('is merged into the copies that exist, also when two come at once', async () => {
    await cacheDetail('temuan', 't1', { laporan: { id: 't1', status: 'OPEN', ulp: 'A' }, anak: [1] });
    await Promise.all([change({ status: 'SELESAI' }), change({ laporan: { ulp: 'B' } })]);
    const laporan = { id: 't1', status: 'SELESAI', ulp: 'B' };
    expect(await stored()).toEqual({ 'temuan:t1': { laporan, anak: [1] }, 'temuan#list:t1': laporan });

    await buangSalinan('temuan', 't1');
    await change({ status: 'OPEN' });
    expect(await stored()).toEqual({ 'temuan#list:t1': { ...laporan, status: 'OPEN' } });
  });

  test('of a record without a copy, or without a readable one, writes nothing', async () => {
    await change({ ulp: 'B' });
    expect(await stored()).toEqual({});
    const row = { id: 'temuan:t1', user_id: 'u1', kind: 'temuan', resource_id: 't1', data: '{"ulp"' };
    await insertRow(getDb(), 'offline_downloads', { ...row, pinned_at: 0, last_accessed_at: 0 });
    await change({ ulp: 'B' });
    expect(await getDb().first('SELECT data FROM offline_downloads')).toEqual({ data: '{"ulp"' });
  });
});

test.each([
  ['an automatic pin keeps its open end', 'u1', 1, null, null],
  ['one made by hand keeps its 30 days', 'u1', 0, NOW + 30 * DAY_MS, NOW + 30 * DAY_MS],
  ['one that would end sooner is kept as long as a copy', 'u1', 0, NOW + 1, NOW + OFFLINE_RETENTION_MS],
  ['one of another user becomes a mere copy', 'u2', 1, null, NOW + OFFLINE_RETENTION_MS],
])(
  'a fresh copy over a saved record leaves it its photos: %s',
  async (_name, user_id, auto_pinned, expires_at, end) => {
    const row = { id: 'temuan:t1', kind: 'temuan', resource_id: 't1', foto_local_paths: '["file:///a"]' };
    const old = {
      user_id,
      auto_pinned,
      data: '{}',
      pinned_at: 1,
      last_accessed_at: 1,
      expires_at,
      saved_at: 1,
      heard: 'a',
      outdated_at: 1,
    };
    await insertRow(getDb(), 'offline_downloads', { ...row, ...old });
    await simpanSalinan('temuan', 't1', { baru: true });
    const isOwn = user_id === 'u1';
    expect(await getDb().first('SELECT * FROM offline_downloads')).toEqual({
      ...row,
      user_id: 'u1',
      auto_pinned: isOwn ? auto_pinned : 0,
      data: '{"baru":true}',
      pinned_at: NOW,
      last_accessed_at: NOW,
      expires_at: end,
      saved_at: isOwn ? 1 : null,
      heard: isOwn ? 'a' : null,
      outdated_at: isOwn ? 1 : null,
      read_at: NOW,
    });
  },
);

test('a copy is for the user who saw the record, for three days; who asks for any trace gets it longer', async () => {
  await simpanSalinan('temuan', 't1', { id: 't1' }, 'u2');
  await simpanSalinan('temuan', 't1', null);
  expect(await bacaSalinan('temuan', 't1')).toBeNull();

  await simpanSalinan('temuan', 't1', { id: 't1' }, 'u1');
  expect(await bacaSalinan('temuan', 't1')).toEqual({ data: { id: 't1' }, disimpan: NOW });
  signIn('u2');
  expect(await bacaSalinan('temuan', 't1')).toBeNull();
  signIn('u1');
  jest.setSystemTime(NOW + OFFLINE_RETENTION_MS);
  expect(await bacaSalinan('temuan', 't1')).toBeNull();
  expect(await getOfflineData('temuan', 't1')).toMatchObject({ data: { id: 't1' } });
});

test('a copy outlasts its age while a change of its record waits, in its list too', async () => {
  await cacheDetail('temuan', 't1', { id: 't1' });
  await cacheDetail('temuan', 't2', { id: 't2' });
  await queueMutation('u1', { id: 'edit', type: 'temuan.edit', resource_id: 't1', status: 'pending' });
  await queueMutation('u1', { type: 'temuan.edit', resource_id: 't2', status: 'failed_permanent' });
  const afterAWeek = async () => {
    jest.setSystemTime(NOW + 7 * DAY_MS);
    const shown = [await bacaSalinan('temuan', 't1'), ...(await readCachedList('temuan', 'u1'))];
    await runCleanup();
    return { shown: shown.filter(Boolean).length, kept: Object.keys(await stored()) };
  };
  expect(await afterAWeek()).toEqual({ shown: 2, kept: ['temuan#list:t1', 'temuan:t1'] });
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled' WHERE id = 'edit'");
  expect(await afterAWeek()).toEqual({ shown: 0, kept: [] });
});

test('a phone that is used without a signal keeps its copies for weeks, but none that lacks a newer photo', async () => {
  initNetListener();
  jest.setSystemTime(NOW - OFFLINE_RETENTION_MS);
  await cacheDetail('temuan', 'ended', { id: 'ended' });
  jest.setSystemTime(NOW);
  await cacheDetail('temuan', 'older', { id: 'older' });
  await cacheDetail('temuan', 'lacking', { id: 'lacking' });
  await markLacking(getDb(), 'temuan', 'lacking');
  jest.setSystemTime(NOW + HOUR_MS);
  await cacheDetail('temuan', 'newer', { id: 'newer' });
  // From Monday morning to Friday afternoon.
  const workForAWeek = async (monday: number) => {
    for (const hours of [0, 8, 24, 32, 48, 56, 72, 80, 96, 104]) {
      jest.setSystemTime(monday + hours * HOUR_MS);
      await runCleanup();
    }
  };
  setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
  await workForAWeek(NOW);
  await workForAWeek(NOW + 7 * DAY_MS);
  jest.setSystemTime(NOW + 14 * DAY_MS);
  expect(await readCachedList('temuan', 'u1', 1)).toMatchObject([{ resource_id: 'newer' }]);
  expect(await bacaSalinan('temuan', 'older')).toMatchObject({ data: { id: 'older' } });
  for (const id of ['ended', 'lacking']) expect(await bacaSalinan('temuan', id)).toBeNull();

  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  await workForAWeek(NOW + 14 * DAY_MS);
  expect(await stored()).toEqual({});
});

test('a record is kept for three days after it was changed here, also when the change was refused', async () => {
  await cacheDetail('temuan', 't1', { id: 't1' });
  jest.setSystemTime(NOW + 2 * DAY_MS);
  const edit = { type: 'temuan.edit', resourceType: 'temuan', resourceId: 't1', payload: {} };
  await markStatus(await enqueueMutation(edit), 'failed_permanent');
  jest.setSystemTime(NOW + 4 * DAY_MS);
  await runCleanup();
  expect(await bacaSalinan('temuan', 't1')).not.toBeNull();
});

test('a record never takes the place of one that was read later, unless the clock was set back', async () => {
  const baca = async (data: string, dibaca: number) => {
    await cacheDetail('temuan', 't1', { data }, { dibaca });
    return (await getOfflineData('temuan', 't1'))?.data;
  };
  expect(await baca('baru', NOW)).toEqual({ data: 'baru' });
  expect(await baca('lama', NOW - 1)).toEqual({ data: 'baru' });
  jest.setSystemTime(NOW - DAY_MS);
  expect(await baca('terbaru', NOW - DAY_MS)).toEqual({ data: 'terbaru' });
});

test('copies of other users are deleted once somebody is signed in', async () => {
  await simpanSalinan('temuan', 't1', {});
  signIn('u2');
  await simpanSalinan('temuan', 't2', {});
  signIn(null);
  expect(await purgeForeignUsers()).toBe(0);
  signIn('u1');
  expect(await purgeForeignUsers()).toBe(1);
  expect(Object.keys(await stored())).toEqual(['temuan:t1']);
});

describe('a list', () => {
  type Baris = { id: string; status?: string };
  const show = async (rows: Baris[], userId = 'u1') => {
    scheduleListCache({ kind: 'temuan', userId, rows, getId: ({ id }) => id, dibaca: Date.now() });
    await jest.advanceTimersByTimeAsync(0);
  };
  const listed = async (userId = 'u1') =>
    (await readCachedList('temuan', userId)).map(({ data }) => JSON.parse(data) as Baris);
  /** Whether showing this list writes it. */
  const isWritten = async (rows: Baris[], userId?: string) => {
    await getDb().run('DELETE FROM offline_downloads');
    await show(rows, userId);
    return (await listed(userId)).length > 0;
  };

  test('is kept without drafts, each row once, at most 120', async () => {
    await show([{ id: 'draft:d1' }]);
    expect(await listed()).toEqual([]);
    await show([{ id: 'a', status: 'OPEN' }, { id: 'draft:d1' }, { id: '' }, { id: 'a', status: 'SELESAI' }]);
    expect(await listed()).toEqual([{ id: 'a', status: 'SELESAI' }]);

    await show(Array.from({ length: 130 }, (_, index) => ({ id: `b${index}` })));
    expect(await getDb().first('SELECT COUNT(*) AS jumlah FROM offline_downloads')).toEqual({ jumlah: 121 });
    expect(await listed()).toHaveLength(120);
  });

  test('is written again only when it changed, for another user, or after an hour', async () => {
    const rows = [{ id: 'a', status: 'OPEN' }];
    expect([await isWritten(rows), await isWritten(rows)]).toEqual([true, false]);
    expect(await isWritten([{ id: 'a', status: 'SELESAI' }])).toBe(true);
    expect([await isWritten(rows, 'u2'), await isWritten(rows)]).toEqual([true, true]);
    jest.setSystemTime(NOW + HOUR_MS);
    expect(await isWritten(rows)).toBe(true);
  });

  test.each([
    ['somebody signed in again', () => Promise.resolve([signIn(null), signIn('u1')])],
    ['a record of it was removed', () => removeCached('temuan', 'x')],
    ['expired copies were deleted', () => runCleanup(NOW + OFFLINE_RETENTION_MS)],
  ])('is written again after %s', async (_name, happen) => {
    await show([{ id: 'b' }]);
    await happen();
    expect(await isWritten([{ id: 'b' }])).toBe(true);
  });

  test('loses what the server no longer lists, but nothing that this phone has changed or read since', async () => {
    type Milik = Baris & { objek: string };
    const baris = (id: string, objek = 'GARDU'): Milik => ({ id, objek });
    const baca = async (...ids: string[]) => {
      const covers = (copy: unknown) => (copy as Milik).objek === 'GARDU';
      const dibaca = Date.now();
      jest.setSystemTime(dibaca + 1000);
      await dropGone({ kind: 'temuan', userId: 'u1', ids: new Set(ids), dibaca, covers });
    };
    await show(['ada', 'dihapus', 'diubah', 'diterima', 'terkirim', 'ditolak'].map((id) => baris(id)));
    await show([baris('lain', 'JARINGAN')]);
    jest.setSystemTime(NOW + 1000);
    const ubah = { type: 'temuan.edit', status: 'sync_scheduled' };
    await queueMutation('u1', { ...ubah, resource_id: 'diubah', status: 'pending' });
    await queueMutation('u1', { ...ubah, resource_id: 'diterima', updated_at: NOW + 1000 });
    await queueMutation('u1', { ...ubah, resource_id: 'terkirim', updated_at: NOW });
    await queueMutation('u1', { ...ubah, resource_id: 'ditolak', status: 'failed_permanent', updated_at: NOW });
    await cacheDetail('temuan', 'dilihat', baris('dilihat'), { dibaca: NOW + 1500 });
    await baca('ada');
    const ids = async () => (await listed()).map(({ id }) => id).sort();
    expect(await ids()).toEqual(['ada', 'dilihat', 'diterima', 'diubah', 'lain']);
    await getDb().run('DELETE FROM mutation_queue');
    await baca();
    expect(await ids()).toEqual(['lain']);
  });

  test('gets nothing back that has been deleted, whatever was still being read or written then', async () => {
    const rows = [{ id: 'ada' }, { id: 'dihapus' }];
    scheduleListCache({ kind: 'temuan', userId: 'u1', rows, getId: ({ id }) => id, dibaca: Date.now() });
    jest.setSystemTime(NOW + 1000);
    const whole = { kind: 'temuan', userId: 'u1', ids: new Set(['ada']), dibaca: NOW + 1000, covers: () => true };
    await Promise.all([dropGone(whole), jest.advanceTimersByTimeAsync(0)]);
    expect(await listed()).toEqual([{ id: 'ada' }]);

    await cacheDetail('temuan', 'dihapus', { id: 'dihapus' }, { dibaca: NOW });
    expect(await listed()).toEqual([{ id: 'ada' }]);
    await cacheDetail('temuan', 'dihapus', { id: 'dihapus' }, { dibaca: NOW + 2000 });
    expect(await listed()).toHaveLength(2);
  });

  test('that could not be written is written the next time', async () => {
    databaseFaults.add(/^INSERT INTO offline_downloads/);
    expect(await isWritten([{ id: 'a' }])).toBe(false);
    databaseFaults.clear();
    expect(await isWritten([{ id: 'a' }])).toBe(true);
  });

  test('that still waits to be written is dropped with a sign-out', async () => {
    scheduleListCache({ kind: 'temuan', userId: 'u1', rows: [{ id: 'a' }], getId: ({ id }) => id, dibaca: Date.now() });
    signIn(null);
    await jest.advanceTimersByTimeAsync(0);
    expect(await listed()).toEqual([]);
  });
});
