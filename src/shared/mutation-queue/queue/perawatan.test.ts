import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { bacaDariHp } from '@/shared/laporan/baca-rekaman';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { DAY_MS } from '@/shared/util/durasi';
import { queueMutation } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { getMutation } from './baca';
import { enqueueMutation, updatePendingPayload } from './enqueue';
import { markStatus, terapkanHasilBatch } from './hasil';
import { fetchDuePending, tandaiInFlight } from './kiriman';
import { aturSiklusKonflik, purgeTerminal, rescueStuck } from './perawatan';

const NOW = Date.UTC(2026, 0, 5, 8);

beforeEach(async () => {
  jest.useFakeTimers({ now: NOW });
  signIn('u1');
  await initDatabase();
  await getDb().run('DELETE FROM mutation_queue');
});
afterAll(resetDbConnection);

test('conflicts get a time for their next try, then that try, and in the end are given up', async () => {
  const konflik = { status: 'conflict', last_error: 'Versi lain' };
  await queueMutation('u1', { id: 'baru', ...konflik, conflict_attempts: 1 });
  await queueMutation('u1', { id: 'menunggu', ...konflik, next_retry_at: NOW + 1 });
  await queueMutation('u2', { id: 'tiba', ...konflik, next_retry_at: NOW, conflict_attempts: 4 });
  await queueMutation('u1', { id: 'habis', ...konflik, conflict_attempts: 4 });
  await queueMutation('u1', { id: 'habis tanpa sebab', status: 'conflict', conflict_attempts: 4 });

  expect(await aturSiklusKonflik()).toEqual({ dicobaUlang: 1, menyerah: 2, dijadwalkan: 1 });
  const awal = 'Konflik dengan server tidak selesai otomatis: ';
  const hasil = {
    baru: { status: 'conflict', conflict_attempts: 2, next_retry_at: NOW + 3_600_000 },
    menunggu: { status: 'conflict', conflict_attempts: 0, next_retry_at: NOW + 1 },
    tiba: { status: 'pending', conflict_attempts: 4 },
    habis: { status: 'failed_permanent', last_error: `${awal}Versi lain` },
    'habis tanpa sebab': { status: 'failed_permanent', last_error: `${awal}konflik` },
  };
  for (const [id, row] of Object.entries(hasil)) expect(await getMutation(id)).toMatchObject(row);
});

test('an edit that is given up takes the later status moves of its record along', async () => {
  await queueMutation('u1', { type: 'temuan.edit', status: 'conflict', conflict_attempts: 4 });
  await queueMutation('u1', { id: 'kirim', type: 'temuan.workflow_transition', created_at: 1 });
  await aturSiklusKonflik();
  expect(await getMutation('kirim')).toMatchObject({ status: 'dropped' });
});

test.each<[string, string, () => Promise<unknown>]>([
  ['rescued', 'in_flight', () => rescueStuck()],
  ['released from its conflict', 'conflict', () => aturSiklusKonflik()],
  ['given a further edit', 'pending', () => updatePendingPayload('m', {})],
  ['marked by hand', 'pending', () => markStatus('m', 'pending')],
  [
    'taken and put back',
    'pending',
    async () => terapkanHasilBatch((await tandaiInFlight(['m'])).map((row) => ({ row, status: 'pending' }))),
  ],
])('after the clock was set back a day, a row that is %s does not wait that day', async (_, status, touch) => {
  signIn('u1');
  await queueMutation('u1', { id: 'm', status, updated_at: NOW + DAY_MS, next_retry_at: NOW + DAY_MS + 1000 });
  await touch();
  expect(await fetchDuePending()).toHaveLength(1);
});

test('a delivery without a result is repeated, and counts as one that may have arrived', async () => {
  await queueMutation('u1', { id: 'lama', status: 'in_flight', updated_at: NOW - 600_001 });
  await queueMutation('u2', { id: 'baru', status: 'in_flight', updated_at: NOW - 600_000 });
  await queueMutation('u1', { id: 'sebelum jam mundur', status: 'in_flight', updated_at: NOW + DAY_MS });
  expect(await rescueStuck(600_000)).toBe(2);
  expect(await getMutation('lama')).toMatchObject({ status: 'pending', error_category: 'transient' });
  expect(await rescueStuck()).toBe(1);
  expect(await getMutation('baru')).toMatchObject({ status: 'pending', error_category: 'transient' });
});

test.each([
  ['sync_scheduled', {}, 300_000],
  ['failed_permanent', {}, 7 * DAY_MS],
  ['failed_permanent', { error_category: 'conflict' }, 30 * DAY_MS],
  ['failed_permanent', { type: 'inspeksi_rutin.hasil' }, Infinity],
  ['dropped', { type: 'inspeksi_rutin.hasil' }, Infinity],
  ['dropped', { type: 'inspeksi_gardu.simpan' }, Infinity],
  ['failed_permanent', { type: 'kms_row.create' }, Infinity],
  ['failed_permanent', { type: 'inspeksi_rutin.ubah', resource_type: 'inspeksi_rutin' }, 7 * DAY_MS],
  ['pending', {}, Infinity],
])('a %s row %j is kept for %p ms', async (status, row, lama) => {
  await queueMutation('u1', { status, ...row, updated_at: NOW });
  const umur = Math.min(lama, 365 * DAY_MS);
  jest.setSystemTime(NOW + umur);
  expect(await purgeTerminal()).toBe(0);
  jest.setSystemTime(NOW + umur + 1);
  expect(await purgeTerminal()).toBe(lama === Infinity ? 0 : 1);
});

test.each([-1000, DAY_MS])('a create leaves with its edits when the clock was set back (%i ms)', async (ms) => {
  const diterima = { status: 'sync_scheduled', type: 'temuan.create' };
  await queueMutation('u1', { ...diterima, updated_at: NOW + ms });
  await queueMutation('u1', { id: 'ditolak', type: 'temuan.edit', status: 'failed_permanent', updated_at: NOW });
  await queueMutation('u1', { ...diterima, type: 'temuan.edit', updated_at: NOW - 300_001 });
  await queueMutation('u1', { ...diterima, resource_id: 't2', updated_at: NOW - 1000 });
  expect(await purgeTerminal()).toBe(2);
  expect(await getMutation('ditolak')).not.toBeNull();
});

test('an accepted edit of evidence stays as long as a later one waits, which is judged by it', async () => {
  const payload = JSON.stringify({ children: { eviden: [] } });
  const edit = { type: 'pemeliharaan_gardu.edit', payload, updated_at: NOW + DAY_MS };
  await queueMutation('u1', { ...edit, status: 'sync_scheduled' });
  await queueMutation('u1', { ...edit, id: 'menunggu', status: 'conflict' });
  expect(await purgeTerminal()).toBe(0);
  await getDb().run("DELETE FROM mutation_queue WHERE id = 'menunggu'");
  expect(await purgeTerminal()).toBe(1);
});

test('what was dropped with a refused new report stays with it', async () => {
  const batal = { status: 'dropped', type: 'temuan.workflow_transition' };
  await queueMutation('u1', { type: 'temuan.create', status: 'failed_permanent' });
  await queueMutation('u1', batal);
  await queueMutation('u1', { ...batal, resource_id: 't2' });
  expect(await purgeTerminal()).toBe(1);
});

test('a submission that was dropped with an edit in conflict stays as long as that edit, which may be retried', async () => {
  const edit = { type: 'temuan.edit', status: 'conflict', conflict_attempts: 4, error_category: 'conflict' };
  await queueMutation('u1', edit);
  await queueMutation('u1', { id: 'kirim', type: 'temuan.workflow_transition', created_at: 1 });
  await aturSiklusKonflik();
  jest.setSystemTime(NOW + 29 * DAY_MS);
  expect(await purgeTerminal()).toBe(0);
  jest.setSystemTime(NOW + 31 * DAY_MS);
  expect(await purgeTerminal()).toBe(2);
});

test('what was refused of a patrol stays whole, as long as one of its results does', async () => {
  const gagal = { status: 'dropped', updated_at: NOW };
  const hasil = { ...gagal, resource_type: 'inspeksi_rutin_hasil' };
  await queueMutation('u1', { ...hasil, type: 'inspeksi_rutin.hasil' });
  await queueMutation('u1', { ...hasil, id: 'koreksi', type: 'inspeksi_rutin.hasil_koreksi' });
  await queueMutation('u1', {
    ...gagal,
    id: 'selesai',
    type: 'inspeksi_rutin.selesai',
    resource_type: 'inspeksi_rutin',
  });
  await queueMutation('u1', { ...gagal, id: 'temuan', resource_id: 't2', type: 'temuan.edit' });
  await queueMutation('u2', { ...hasil, id: 'rekan', resource_id: 'h2', type: 'inspeksi_rutin.hasil_koreksi' });
  jest.setSystemTime(NOW + 8 * DAY_MS);
  for (const user of ['u1', 'u2']) {
    signIn(user);
    expect(await purgeTerminal()).toBe(1);
  }
  expect([await getMutation('temuan'), await getMutation('rekan')]).toEqual([null, null]);
});

test('a record shows as the server has it once its changes are refused, and when these are cleared away', async () => {
  await cacheDetail('temuan', 't1', { id: 't1', status: 'OPEN', catatan: 'lama' });
  const perubahan = { resourceType: 'temuan', resourceId: 't1', payload: {} };
  const edit = { ...perubahan, type: 'temuan.edit', optimisticSnapshot: { catatan: 'ditolak' } };
  const selesai = { ...perubahan, type: 'temuan.workflow_transition', optimisticSnapshot: { status: 'CLOSED' } };
  const ids = [await enqueueMutation(edit), await enqueueMutation(selesai)];
  expect(await bacaDariHp('temuan', 't1')).toMatchObject({ status: 'CLOSED', catatan: 'ditolak' });

  const diServer = { id: 't1', status: 'OPEN', catatan: 'lama' };
  for (const id of ids) await markStatus(id, 'failed_permanent');
  expect(await bacaDariHp('temuan', 't1')).toEqual(diServer);
  jest.setSystemTime(NOW + 8 * DAY_MS);
  expect(await purgeTerminal()).toBe(2);
  expect(await bacaDariHp('temuan', 't1')).toEqual(diServer);
});
