import { v7 as uuidv7 } from 'uuid';
import * as v from 'valibot';

import { setAppState } from '@/platform/app-state/index.node';
import { databaseFaults } from '@/platform/database/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { useAuth } from '@/shared/auth/store';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { advance, stopClock } from '@/testing/clock';
import { batchSizes, enqueueTestChange, enqueueTestChanges, queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { mutation } from '../../../../server/core/mutation';
import { Refusal } from '../../../../server/core/reply';
import { getMutation, getMutations } from '../queue/baca';
import { enqueueMutation, retryNow } from '../queue/enqueue';
import { markStatus } from '../queue/hasil';
import { isMutationWorkerTicking, startMutationWorker, tickSekali } from './worker';

const BATCH = '/api/mutations/batch';

/** Runs on the server while the phone waits for its answer. */
let sementaraDikirim: () => void;
let stop = () => {};
const kirim = jest.spyOn(globalThis, 'fetch');

const ukuran = () => batchSizes(kirim);
const status = async () => (await getMutations({ limit: 1000 })).map((row) => row.status);

const ubah = mutation('uji.ubah', { payload: v.unknown() }, () => {
  sementaraDikirim();
  return { childIds: { item: { sementara: 'tetap' } } };
});
const standIn = withStandIn({ extra: [ubah] });

afterAll(resetDbConnection);
beforeEach(async () => {
  stopClock();
  sementaraDikirim = () => {};
  kirim.mockClear();
  await emptyPhone();
  standIn.signIn('fajar');
});
afterEach(() => {
  stop();
  stop = () => {};
  jest.useRealTimers();
});

const BERIKUTNYA_TETAP = { status: 'pending', last_error: null };
const BERIKUTNYA_BATAL = { status: 'dropped', last_error: 'dibatalkan: uji.ubah gagal permanen' };

test.each<[title: string, result: object, sebelumnya: Record<string, number>, hasil: object, berikutnya?: object]>([
  ['taken', { status: 'success', error: null, child_id_map: null }, {}, { status: 'sync_scheduled' }],
  ['taken before', { status: 'idempotent_replay' }, {}, { status: 'sync_scheduled' }],
  [
    'not mentioned',
    { id: 'lain', status: 'ok' },
    {},
    { status: 'pending', last_error: 'no result in batch response', error_category: 'transient', tungguMs: 1000 },
  ],
  [
    'named without a word of what became of it',
    { status: null, error: null },
    {},
    { status: 'pending', error_category: 'transient', tungguMs: 1000 },
  ],
  [
    'in conflict',
    { status: 'conflict', error: { message: 'Sudah diubah' } },
    {},
    { status: 'conflict', last_error: 'Sudah diubah', conflict_attempts: 1, tungguMs: 900_000 },
  ],
  [
    'in conflict for the fifth time',
    { status: 'conflict' },
    { conflict_attempts: 4 },
    { status: 'failed_permanent', last_error: 'Konflik dengan server tidak selesai otomatis: conflict' },
  ],
  [
    'refused for now, in the words of some servers',
    { status: 'failed', error: { category: 'transient', permanent: null } },
    {},
    { status: 'pending', error_category: 'transient', tungguMs: 1000 },
  ],
  [
    'refused until later',
    { status: 'failed', error: { error: 'Ditutup', category: 'business_rule', permanent: false, retryAfterMs: 5000 } },
    {},
    { status: 'pending', last_error: 'Ditutup', tungguMs: 5000 },
  ],
  [
    'refused without a reason',
    { status: 'failed' },
    {},
    { status: 'failed_permanent', last_error: 'failed', error_category: 'validation' },
    BERIKUTNYA_BATAL,
  ],
  [
    'refused as its record is gone',
    { status: 'failed', error: { error: 'Tidak ada', category: 'deleted_record', hint: 'Buat lagi' } },
    {},
    { status: 'dropped', last_error: 'Tidak ada — Buat lagi' },
    BERIKUTNYA_BATAL,
  ],
])('a change that is %s', async (_, result, sebelumnya, hasil, berikutnya = BERIKUTNYA_TETAP) => {
  const userId = useAuth.getState().user!.id;
  await queueMutation(userId, { id: 'satu', type: 'uji.ubah', resource_id: 'r', created_at: 1, ...sebelumnya });
  // The next change of the record, which isn't due yet.
  const nanti = Date.now() + 3_600_000;
  await queueMutation(userId, { id: 'dua', resource_id: 'r', created_at: 2, updated_at: 2, next_retry_at: nanti });
  standIn.server.fail({ path: BATCH, how: { status: 200, body: { results: [{ id: 'satu', ...result }] } } });
  await tickSekali();

  const { tungguMs, ...kolom } = { tungguMs: null, ...hasil } as Record<string, unknown>;
  const next_retry_at = typeof tungguMs === 'number' ? Date.now() + tungguMs : null;
  expect(await getMutation('satu')).toMatchObject({ ...kolom, next_retry_at });
  expect(await getMutation('dua')).toMatchObject(berikutnya);
});

test('all that is due goes at once, twenty at a time and in order', async () => {
  await enqueueTestChanges(45);
  stop = startMutationWorker();
  await until(async () => (await status()).every((satu) => satu === 'sync_scheduled'));
  expect(ukuran()).toEqual([20, 20, 5]);
  expect(standIn.server.ledger.applied.map(({ resourceId }) => resourceId)).toEqual(
    Array.from({ length: 45 }, (_, i) => `r${i}`),
  );
});

test('a change that may go again at once waits for the next tick', async () => {
  await enqueueTestChanges(25);
  const [{ id } = { id: '' }] = await getMutations();
  const error = { category: 'validation', permanent: false };
  standIn.server.fail({ path: BATCH, how: { status: 200, body: { results: [{ id, status: 'failed', error }] } } });
  await tickSekali();
  expect(ukuran()).toEqual([20]);
});

describe('two changes of one record', () => {
  const EDIT = { type: 'uji.edit', resource_id: 'r', created_at: 1 };
  const jawab = (result: object) =>
    standIn.server.fail({ path: BATCH, how: { status: 200, body: { results: [{ id: 'satu', ...result }] } } });

  test('go in two batches of one tick', async () => {
    for (let i = 0; i < 3; i++) await enqueueTestChange('r');
    await tickSekali();
    expect(ukuran()).toEqual([1, 1, 1]);
  });

  test('arrive in their order when the first is put off', async () => {
    const ids = [await enqueueTestChange('r'), await enqueueTestChange('r')];
    sementaraDikirim = () => {
      sementaraDikirim = () => {};
      throw new Refusal(503, 'Sedang sibuk');
    };
    await tickSekali();
    await advance(1000);
    await tickSekali();
    expect(standIn.server.ledger.applied.map(({ id }) => id)).toEqual(ids);
  });

  test.each([
    ['refused', { status: 'failed' }, ['failed_permanent', 'dropped', 'dropped']],
    ['given up after its last conflict', { status: 'conflict' }, ['failed_permanent', 'dropped', 'pending']],
  ])(
    'are not submitted after an edit is %s, also when its owner has signed out meanwhile',
    async (_, result, expected) => {
      const userId = useAuth.getState().user!.id;
      await queueMutation(userId, { ...EDIT, id: 'satu', conflict_attempts: 4 });
      await queueMutation(userId, { ...EDIT, type: 'uji.workflow_transition', created_at: 2 });
      await queueMutation(userId, { ...EDIT, created_at: 3 });
      jawab(result);
      const tick = tickSekali();
      await until(() => kirim.mock.calls.length > 0);
      standIn.signIn('eko');
      await tick;
      expect((await getMutations({ userId })).map((row) => row.status)).toEqual(expected);
    },
  );

  test.each([
    ['correction of a patrol', 'inspeksi_rutin.ubah', 'pending'],
    ['start of a patrol', 'inspeksi_rutin.mulai', 'dropped'],
  ])('when the %s is refused: what becomes of the finish behind it', async (_, type, expected) => {
    const userId = useAuth.getState().user!.id;
    const sesi = { resource_type: 'inspeksi_rutin', resource_id: 's' };
    const next_retry_at = Date.now() + 3_600_000;
    await queueMutation(userId, { ...sesi, id: 'satu', type, created_at: 1 });
    await queueMutation(userId, { ...sesi, id: 'dua', created_at: 2, updated_at: 2, next_retry_at });
    jawab({ status: 'failed' });
    await tickSekali();
    expect(await status()).toEqual(['failed_permanent', expected]);
  });

  test.each([
    ['may have arrived is left to the server', { error_category: 'transient' }, 'pending'],
    ['was dropped and retried by hand is dropped again', { status: 'dropped' }, 'dropped'],
  ])('when a refused edit is refused once more, the later one that %s', async (_, columns, expected) => {
    const userId = useAuth.getState().user!.id;
    await queueMutation(userId, { ...EDIT, id: 'satu', status: 'failed_permanent' });
    await queueMutation(userId, { ...EDIT, id: 'dua', created_at: 2, ...columns });
    for (const id of ['satu', 'dua']) await retryNow(id);
    jawab({ status: 'failed' });
    await tickSekali();
    expect(await status()).toEqual(['failed_permanent', expected]);
  });

  test('let the photos go without a timer when the last of them is refused', async () => {
    await queueMutation(useAuth.getState().user!.id, { ...EDIT, id: 'satu', type: 'uji.workflow_transition' });
    await queuePhoto(null, { resource_client_id: 'r', next_retry_at: Date.now() + 2000 });
    jawab({ status: 'failed' });
    await tickSekali();
    expect(await getDb().all('SELECT next_retry_at FROM foto_upload_queue')).toEqual([{ next_retry_at: null }]);
  });

  test('are refused and dropped together, or not at all, while the other records of their batch count as sent', async () => {
    const userId = useAuth.getState().user!.id;
    await queueMutation(userId, { ...EDIT, id: 'satu' });
    await queueMutation(userId, { ...EDIT, type: 'uji.workflow_transition', created_at: 2 });
    await queueMutation(userId, { ...EDIT, id: 'lain', resource_id: 's', created_at: 3 });
    const results = [
      { id: 'satu', status: 'failed' },
      { id: 'lain', status: 'ok' },
    ];
    standIn.server.fail({ path: BATCH, how: { status: 200, body: { results } } });
    databaseFaults.add(/SET status = 'dropped'/);
    await tickSekali();
    expect(await status()).toEqual(['in_flight', 'pending', 'sync_scheduled']);
  });
});

test.each([[{ results: [null] }], [{ results: 'ok' }]])('the answer %j leaves a text for people', async (body) => {
  const id = await enqueueTestChange('r');
  standIn.server.fail({ path: BATCH, how: { status: 200, body } });
  await tickSekali();
  expect(await getMutation(id)).toMatchObject({
    status: 'pending',
    error_category: 'transient',
    last_error: 'Server tidak memberi jawaban yang dikenali.',
  });
});

test.each([
  [500, 'transient'],
  [401, 'transient'],
  [400, 'business_rule'],
])(
  'after a batch that failed with %i, its changes count as %s: "transient" says that they may have arrived',
  async (status, hasil) => {
    const id = await enqueueTestChange('r');
    standIn.server.fail({ path: BATCH, how: { status, body: { category: 'business_rule' } } });
    await tickSekali();
    expect(await getMutation(id)).toMatchObject({ status: 'pending', error_category: hasil, next_retry_at: null });
  },
);

test('the photos of a new part of a record learn its id, also when that fails at first', async () => {
  await queuePhoto(null, { resource_client_id: 'r', parent_child_temp_id: 'sementara' });
  const id = await enqueueTestChange('r');
  databaseFaults.add(/SET parent_child_id/);
  await tickSekali();
  expect(await getMutation(id)).toMatchObject({ status: 'pending', error_category: 'transient' });

  databaseFaults.clear();
  jest.advanceTimersByTime(1000);
  await tickSekali();
  expect(await getDb().all('SELECT parent_child_id FROM foto_upload_queue')).toEqual([{ parent_child_id: 'tetap' }]);
  expect(await status()).toEqual(['sync_scheduled']);
  expect(standIn.server.ledger.applied).toHaveLength(1);
});

test('when the phone is too full to note that a patrol’s start was refused, its results go again with it', async () => {
  const userId = useAuth.getState().user!.id;
  await queueMutation(userId, {
    id: 'satu',
    type: 'inspeksi_rutin.mulai',
    resource_type: 'inspeksi_rutin',
    created_at: 1,
  });
  await queueMutation(userId, {
    id: 'dua',
    type: 'inspeksi_rutin.hasil',
    resource_type: 'inspeksi_rutin_hasil',
    created_at: 2,
  });
  const results = ['satu', 'dua'].map((id) => ({ id, status: 'failed', error: { error: 'Ditolak', permanent: true } }));
  standIn.server.fail({ path: BATCH, how: { status: 200, body: { results } } });
  let penuh = 2;
  const periksa = jest.spyOn(databaseFaults, 'check').mockImplementation((sql) => {
    const gagal = sql.includes('WITH result') && penuh-- > 0;
    return gagal ? Promise.reject(new Error('database or disk is full')) : Promise.resolve();
  });
  await tickSekali();
  periksa.mockRestore();
  expect(await status()).toEqual(['in_flight', 'in_flight']);
});

test('a change that is refused while an earlier one is retried by hand goes again after it', async () => {
  const antre = (resourceId: string) =>
    enqueueMutation({ type: 'uji.ubah', resourceType: 'inspeksi_rutin_hasil', resourceId, payload: {} });
  const awal = await antre('a');
  await markStatus(awal, 'failed_permanent');
  await antre('b');
  let ulangi: Promise<void> | undefined;
  sementaraDikirim = () => {
    if (ulangi) return;
    ulangi = retryNow(awal);
    throw new Refusal(404, 'Tidak ada');
  };
  await tickSekali();
  await ulangi;
  await tickSekali();
  expect(await status()).toEqual(['sync_scheduled', 'sync_scheduled']);
  expect(standIn.server.ledger.applied.map(({ resourceId }) => resourceId)).toEqual(['a', 'b']);
});

test('a tick ends also when something makes each delivered change wait again', async () => {
  await getDb().run(`CREATE TRIGGER kembali AFTER UPDATE OF status ON mutation_queue WHEN NEW.status = 'sync_scheduled'
    BEGIN UPDATE mutation_queue SET status = 'pending' WHERE id = NEW.id; END`);
  await enqueueTestChange('r');
  await tickSekali();
  expect(ukuran()).toEqual([1, 1, 1]);
});

test('when somebody else signs in meanwhile, each change goes under the name of its owner', async () => {
  const fajar = standIn.signIn('fajar').id;
  await enqueueTestChanges(21);
  const eko = standIn.signIn('eko').id;
  await enqueueTestChange('milik-eko');
  standIn.signIn('fajar');
  sementaraDikirim = () => standIn.signIn('eko').id;
  await tickSekali();
  await tickSekali();
  expect(standIn.server.ledger.applied.map(({ username }) => username)).toEqual([...Array(20).fill('fajar'), 'eko']);
  expect(await getMutations({ userId: fajar, status: 'pending' })).toHaveLength(1);
  expect(await getMutations({ userId: eko, status: 'sync_scheduled' })).toHaveLength(1);
});

test('what was chosen for somebody who has signed out since is not sent', async () => {
  await enqueueTestChange('r');
  const stopListening = getDb().onChange(() => standIn.signIn('eko').id);
  await tickSekali();
  stopListening();
  expect(kirim).not.toHaveBeenCalled();
  standIn.signIn('fajar');
  expect(await status()).toEqual(['pending']);
});

describe('while the worker runs', () => {
  /** Waits for the answer too: what is queued before that goes in the same turn. */
  const dikirim = (kali: number) => until(() => kirim.mock.calls.length === kali && !isMutationWorkerTicking());
  /** Long enough for a request that shouldn't be. */
  const tenang = async () => {
    for (let i = 0; i < 20; i++) await new Promise(setImmediate);
  };

  test('it delivers when asked to, when there is a network, in front at once, and now and then', async () => {
    setNetworkState({ isConnected: false });
    stop = startMutationWorker();
    expect(startMutationWorker()).toBe(stop);
    await enqueueTestChange('a');
    await tenang();
    expect(kirim).not.toHaveBeenCalled();
    setNetworkState({ isConnected: true });
    await dikirim(1);
    await tenang();

    await enqueueTestChange('b');
    await dikirim(2);
    await tenang();

    const diam = (id: string) =>
      queueMutation(useAuth.getState().user!.id, { id: uuidv7(), type: 'uji.ubah', resource_id: id });
    await diam('c');
    jest.advanceTimersByTime(5000);
    await dikirim(3);
    await tenang();

    setAppState('background');
    await diam('d');
    jest.advanceTimersByTime(29_000);
    await tenang();
    expect(kirim).toHaveBeenCalledTimes(3);
    setAppState('active');
    await dikirim(4);
    await tenang();

    stop();
    await enqueueTestChange('e');
    jest.advanceTimersByTime(60_000);
    await tenang();
    expect(kirim).toHaveBeenCalledTimes(4);
  });

  test('whatever asks during a delivery gets one more', async () => {
    stop = startMutationWorker();
    await tenang();
    sementaraDikirim = () => {
      sementaraDikirim = () => {};
      for (const id of ['b', 'c', 'd']) void enqueueTestChange(id);
    };
    await enqueueTestChange('a');
    await dikirim(2);
    await tenang();
    expect(ukuran()).toEqual([1, 3]);
  });

  test('what an earlier run was sending goes again, and finished rows are cleared away without a network', async () => {
    const { id } = useAuth.getState().user!;
    const selesai = { status: 'sync_scheduled', resource_id: 't2' };
    await queueMutation(id, { status: 'in_flight', updated_at: Date.now() });
    await queueMutation(id, selesai);
    setNetworkState({ isConnected: false });
    jest.advanceTimersByTime(60_000);
    stop = startMutationWorker();
    await tenang();
    expect(await status()).toEqual(['pending']);

    await queueMutation(id, selesai);
    jest.advanceTimersByTime(55_000);
    await tenang();
    expect(await status()).toHaveLength(2);
    jest.advanceTimersByTime(5000);
    await tenang();
    expect(await status()).toHaveLength(1);
  });
});
