import { databaseFaults } from '@/platform/database/index.node';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { useNetStore } from '@/shared/network/net';
import { advance } from '@/testing/clock';
import { queueMutation } from '@/testing/outbox-rows';

import { awaitMutationSettled, MutationRejectedError } from './settle';

const ubah = (kolom: string) => getDb().run(`UPDATE mutation_queue SET ${kolom} WHERE id = 'm'`);

beforeEach(async () => {
  jest.useFakeTimers();
  await initDatabase();
  await getDb().run('DELETE FROM mutation_queue');
  await queueMutation('u1', { id: 'm', created_at: 5 });
  useNetStore.getState().setState({ isConnected: true, isInternetReachable: true });
});
afterEach(() => databaseFaults.clear());
afterAll(resetDbConnection);

const hasil = (outcome: string, status: string) => ({
  outcome,
  queueId: 'm',
  status,
  errorCategory: null,
  message: null,
});

test('the answer of the server ends the wait', async () => {
  const menunggu = awaitMutationSettled('m');
  await advance(300);
  await ubah("status = 'sync_scheduled'");
  await advance(120);
  expect(await menunggu).toEqual(hasil('applied', 'sync_scheduled'));
  await getDb().run('DELETE FROM mutation_queue');
  expect(await awaitMutationSettled('m')).toEqual(hasil('applied', 'purged'));
});

test.each([
  ['conflict', "'Versi lain'", 'Versi lain'],
  ['failed_permanent', 'NULL', 'Aksi ditolak server.'],
])('a change that ends as %s is refused', async (status, last_error, message) => {
  await ubah(`status = '${status}', error_category = 'conflict', last_error = ${last_error}`);
  const galat: unknown = await awaitMutationSettled('m').catch((caught: unknown) => caught);
  expect(galat).toBeInstanceOf(MutationRejectedError);
  expect(galat).toMatchObject({ message, queueId: 'm', category: 'conflict', settleStatus: status });
});

test('a slow server, or an outbox that cannot be read, leaves the change in the queue', async () => {
  await ubah("status = 'in_flight'");
  const lambat = awaitMutationSettled('m');
  await advance(100);
  // The network sets the clock right.
  jest.setSystemTime(0);
  await advance(8200);
  expect(await lambat).toEqual(hasil('queued', 'in_flight'));

  databaseFaults.add(/mutation_queue/);
  const takTerbaca = awaitMutationSettled('m', { timeoutMs: 200 });
  await advance(400);
  expect(await takTerbaca).toEqual(hasil('queued', 'pending'));
});

test.each([
  ['when the caller does not want to', { wait: false }, {}, {}],
  ['without a network', {}, { isInternetReachable: false }, {}],
  ['behind an earlier row of the lane', { jalur: ['inspeksi_rutin'] }, {}, { status: 'conflict' }],
])('nobody waits %s', async (_name, options, jaringan, lain) => {
  await ubah("status = 'sync_scheduled'");
  await queueMutation('u1', { resource_type: 'inspeksi_rutin', created_at: 5, status: 'dropped', ...lain });
  useNetStore.getState().setState(jaringan);
  expect(await awaitMutationSettled('m', options)).toEqual(hasil('queued', 'pending'));
});

test('a later row of the lane, a finished one and a colleague’s hold nobody up', async () => {
  await ubah("status = 'sync_scheduled'");
  const lain = { resource_type: 'inspeksi_rutin' };
  await queueMutation('u1', { ...lain, created_at: 6 });
  await queueMutation('u1', { ...lain, created_at: 4, status: 'sync_scheduled' });
  await queueMutation('u2', { ...lain, created_at: 4 });
  expect(await awaitMutationSettled('m', { jalur: ['inspeksi_rutin'] })).toMatchObject({ outcome: 'applied' });
});
