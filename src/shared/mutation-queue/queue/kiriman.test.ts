import { setAppState } from '@/platform/app-state/index.node';
import { databaseFaults } from '@/platform/database/index.node';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { bacaSalinan, simpanSalinan } from '@/shared/offline/offline-cache';
import { queueMutation } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { setChangeRules } from '../change-rules';
import { getMutation } from './baca';
import { holdWhileOpen } from './di-form';
import { enqueueMutation, removeIfPending, retryNow, updatePendingPayload } from './enqueue';
import { cascadeDropAfterPermanentFailure, markStatus, terapkanHasilBatch } from './hasil';
import { fetchDuePending, tandaiInFlight } from './kiriman';

const NOW = Date.UTC(2026, 0, 5, 8);
const antrekan = (resourceId: string, aksi = 'create') =>
  enqueueMutation({ type: `temuan.${aksi}`, resourceType: 'temuan', resourceId, payload: { aksi } });
const ambil = async () => tandaiInFlight((await fetchDuePending(100)).map(({ id }) => id));
const status = async () => {
  const rows = await getDb().all<{ id: string; status: string }>('SELECT id, status FROM mutation_queue');
  return Object.fromEntries(rows.map((row) => [row.id, row.status]));
};

beforeEach(async () => {
  jest.useFakeTimers({ now: NOW });
  await initDatabase();
  await getDb().run('DELETE FROM mutation_queue');
  signIn('u1');
});
afterAll(resetDbConnection);

test('only the rows of the signed-in user are delivered', async () => {
  await queueMutation('u2');
  expect(await fetchDuePending()).toEqual([]);
  signIn('u2');
  expect(await fetchDuePending()).toHaveLength(1);
  signIn(null);
  expect(await fetchDuePending()).toEqual([]);
});

test('behind hundreds of rows that wait, the next one is found', async () => {
  const ids: string[] = [];
  for (let nomor = 0; nomor < 250; nomor++) ids.push(await antrekan(`t${nomor}`));
  await getDb().run('UPDATE mutation_queue SET next_retry_at = ? WHERE id <> ?', [NOW + 1, ids.at(-1)!]);
  expect((await fetchDuePending()).map(({ id }) => id)).toEqual([ids.at(-1)]);
});

test('a new record waits until all its forms are closed, unless the app was put away', async () => {
  const [id] = [await antrekan('t1'), await antrekan('t1', 'edit')];
  const close = [holdWhileOpen('t1'), holdWhileOpen('t1')];
  expect(await fetchDuePending()).toEqual([]);
  setAppState('background');
  expect((await fetchDuePending()).map((row) => row.id)).toContain(id);
  setAppState('active');
  close[0]!();
  expect(await fetchDuePending()).toEqual([]);
  close[1]!();
  expect((await fetchDuePending()).map((row) => row.id)).toContain(id);
});

test('a clock that was set back does not make a row wait longer', async () => {
  await queueMutation('u1', { next_retry_at: NOW + 3_601_000, updated_at: NOW + 3_600_000 });
  expect(await fetchDuePending()).toHaveLength(1);
});

test('what changes between choosing and taking is sent as it is then, or not at all', async () => {
  const [diubah, dihapus, batal, tetap] = await Promise.all(['t1', 't2', 't3', 't4'].map((id) => antrekan(id)));
  const ids = (await fetchDuePending()).map(({ id }) => id);
  await updatePendingPayload(diubah!, { baru: 1 });
  await removeIfPending(dihapus!);
  await markStatus(batal!, 'dropped');
  const diambil = await tandaiInFlight(ids);
  expect(diambil.map(({ id, status, payload }) => [id, status, payload])).toEqual([
    [diubah, 'in_flight', '{"baru":1}'],
    [tetap, 'in_flight', '{"aksi":"create"}'],
  ]);
});

test('each row of a large batch gets its own result, except one that was reset meanwhile', async () => {
  for (let nomor = 0; nomor < 90; nomor++) await antrekan(`t${nomor}`);
  const rows = await ambil();
  const [direset] = rows;
  await retryNow(direset!.id);
  await terapkanHasilBatch(
    rows.map((row, nomor) =>
      nomor % 2 === 0
        ? { row, status: 'sync_scheduled' }
        : { row, status: 'pending', error: { category: 'conflict', message: row.resource_id } },
    ),
  );
  const gagal = { attempts: 1, conflict_attempts: 1, next_retry_at: NOW + 900_000, error_category: 'conflict' };
  expect(await getMutation(rows[89]!.id)).toMatchObject({ status: 'pending', last_error: 't89', ...gagal });
  expect(await getMutation(rows[88]!.id)).toMatchObject({ status: 'sync_scheduled', attempts: 0 });
  expect(await getMutation(direset!.id)).toMatchObject({ status: 'pending' });
});

test('a create that failed for good takes its copy and the later changes of its record along', async () => {
  const lain = await antrekan('t2');
  const buat = await antrekan('t1');
  const [, row] = await ambil();
  const kirim = await antrekan('t1', 'kirim');
  await simpanSalinan('temuan', 't1', {});
  const tolak = () =>
    terapkanHasilBatch([{ row: row!, status: 'failed_permanent', error: { category: 'validation' } }]);
  // If the app ended between the two, lists would show the refused record as one that waits.
  databaseFaults.add(/DELETE FROM offline_downloads/);
  await expect(tolak()).rejects.toThrow();
  databaseFaults.clear();
  expect(await status()).toMatchObject({ [buat]: 'in_flight' });
  await tolak();

  signIn('u2');
  expect(await cascadeDropAfterPermanentFailure(row!, 'dibatalkan')).toEqual([kirim]);
  expect(await status()).toEqual({ [lain]: 'in_flight', [buat]: 'failed_permanent', [kirim]: 'dropped' });
  expect(await getMutation(kirim)).toMatchObject({ last_error: 'dibatalkan', error_category: 'deleted_record' });
  expect(await bacaSalinan('temuan', 't1')).toBeNull();
});

const gagal = () => {
  throw new Error('rusak');
};

test.each([
  ['can’t be asked', gagal],
  ['fails on the copy', () => gagal],
])(
  'an accepted change whose feature %s when its copies are to follow counts as accepted all the same',
  async (_, inCopies) => {
    setChangeRules(() => Promise.resolve({ inCopies }));
    const id = await antrekan('t1', 'koreksi');
    await simpanSalinan('temuan', 't1', { id: 't1' });
    await terapkanHasilBatch((await ambil()).map((row) => ({ row, status: 'sync_scheduled' })));
    setChangeRules(() => undefined);
    expect([await status(), (await bacaSalinan('temuan', 't1'))?.data]).toEqual([
      { [id]: 'sync_scheduled' },
      { id: 't1' },
    ]);
  },
);

test('a new record that was refused, and is accepted after a retry, is on the phone again', async () => {
  const record = { resourceType: 'temuan', resourceId: 't1', payload: {}, optimisticSnapshot: { id: 't1' } };
  const id = await enqueueMutation({ ...record, type: 'temuan.create' });
  for (const [status, data] of [['failed_permanent'], ['sync_scheduled', record.optimisticSnapshot]] as const) {
    await retryNow(id);
    await terapkanHasilBatch((await ambil()).map((row) => ({ row, status })));
    expect((await bacaSalinan('temuan', 't1'))?.data).toEqual(data);
  }
});
