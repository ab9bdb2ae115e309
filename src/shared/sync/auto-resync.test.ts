import { setAppState } from '@/platform/app-state/index.node';
import { databaseFaults } from '@/platform/database/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import type { TestReplica } from '@/platform/replica/index.node';
import { apiClient } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import * as fotoWorker from '@/shared/foto-queue/worker/worker';
import { setLogSink } from '@/shared/monitoring/log';
import * as mutationWorker from '@/shared/mutation-queue/worker/worker';
import { initNetListener } from '@/shared/network/net';
import { getPowerSync } from '@/shared/replica/powersync';
import { MINUTE_MS } from '@/shared/util/durasi';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { resumeAll, startAutoResync } from './auto-resync';

const replica = getPowerSync() as TestReplica;
const connect = jest.spyOn(replica, 'connect');
const kicks = [jest.spyOn(fotoWorker, 'kickWorker'), jest.spyOn(mutationWorker, 'kickMutationWorker')];
const ticking = jest.spyOn(fotoWorker, 'isFotoWorkerTicking');
const logged: string[] = [];

let now = Date.parse('2026-01-05T00:00:00Z');
let stop: () => void;

beforeAll(async () => {
  setLogSink(({ message, context = {} }) => void logged.push([message, ...Object.values(context)].join(' ')));
  initNetListener();
  await initDatabase();
});
afterAll(resetDbConnection);

beforeEach(() => {
  // Long after the test before, so that its last run holds nothing back.
  jest.spyOn(Date, 'now').mockImplementation(() => now);
  now += 3_600_000;
  setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
  useAuth.setState({ sesiServer: false });
  stop = startAutoResync();
  logged.length = 0;
});
afterEach(async () => {
  stop();
  await selesai();
  databaseFaults.clear();
  jest.clearAllMocks();
});

/** The run that an event has started, if any, is over. */
async function selesai(): Promise<void> {
  await getDb().all('SELECT 1');
  await new Promise((resolve) => setImmediate(resolve));
}

const hilang = () => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
const seluler = () => setNetworkState({ isConnected: true, isInternetReachable: true, type: 'cellular' });
const wifi = () => setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
const tanpaInternet = () => setNetworkState({ isInternetReachable: false });
const setengahMenit = () => void (now += 30_000);
const bukaAplikasi = () => {
  setAppState('background');
  setAppState('active');
};

const jalan = (alasan: string) => `[auto-resync] ${alasan} — resuming queues`;
const dilewati = (alasan: string) => `[auto-resync] dilewati — baru saja jalan ${alasan}`;

test.each<[string, (() => void)[], string[]]>([
  [
    'the network returns twice within half a minute',
    [seluler, hilang, seluler],
    [jalan('network reconnected'), dilewati('network reconnected')],
  ],
  [
    'Wi-Fi takes over from mobile data, then another Wi-Fi',
    [seluler, setengahMenit, wifi, setengahMenit, wifi],
    [jalan('network reconnected'), jalan('Wi-Fi tersedia')],
  ],
  [
    'a network gets its internet back',
    [wifi, tanpaInternet, setengahMenit, wifi],
    [jalan('network reconnected'), jalan('network reconnected')],
  ],
  [
    'somebody opens the app without a network, which returns soon after',
    [bukaAplikasi, seluler, bukaAplikasi],
    [jalan('app foreground'), jalan('network reconnected'), dilewati('app foreground')],
  ],
])('%s', async (_name, events, expected) => {
  for (const event of events) {
    event();
    await selesai();
  }
  expect(logged).toEqual(expected);
});

test('what waited for its next try goes at once, but not what is being sent', async () => {
  await queuePhoto('u1', { id: 'a', attempts: 3, next_retry_at: now + 300_000 });
  await queuePhoto('u1', { id: 'b', status: 'in_progress' });
  const read = () => getDb().all('SELECT id, status, attempts, next_retry_at FROM foto_upload_queue ORDER BY id');
  const siap = { status: 'pending', attempts: 0, next_retry_at: null };

  ticking.mockReturnValueOnce(true);
  await Promise.all([resumeAll(), resumeAll()]);
  expect(await read()).toEqual([
    { ...siap, id: 'a' },
    { ...siap, id: 'b', status: 'in_progress' },
  ]);
  expect(kicks.map(({ mock }) => mock.calls.length)).toEqual([1, 1]);

  await resumeAll();
  expect(await read()).toMatchObject([siap, siap]);
  expect(logged).toEqual(Array(2).fill('[auto-resync] queue rows reset to pending 1'));
});

test('changes that found no server go at once too, but not those that the server itself has put off', async () => {
  const wait = { attempts: 6, next_retry_at: now + 600_000 };
  await queueMutation('u1', { id: 'a', ...wait });
  await queueMutation('u1', { id: 'b', ...wait, put_off: 1 });
  await queueMutation('u1', { id: 'c', ...wait, status: 'conflict' });
  await resumeAll();
  expect(await getDb().all('SELECT id FROM mutation_queue WHERE next_retry_at IS NULL AND attempts = 0')).toEqual([
    { id: 'a' },
  ]);
});

test('the replica is connected once, for a server session only, and keeps nobody waiting', async () => {
  const hasil = { putus: () => {} };
  connect.mockReturnValueOnce(new Promise((_, reject) => (hasil.putus = () => reject(new Error('token ditolak')))));
  await resumeAll();
  expect(connect).not.toHaveBeenCalled();

  useAuth.setState({ sesiServer: true });
  await resumeAll();
  replica.setStatus({ connecting: true });
  await resumeAll();
  replica.setStatus({ connecting: false, connected: true });
  await resumeAll();
  expect(connect).toHaveBeenCalledTimes(1);
  hasil.putus();
  await selesai();
  expect(logged).toEqual(['[auto-resync] PS reconnect failed Error: token ditolak']);
});

test('a stream that has outlived its token is dead, whatever it says: it is connected anew once for each token', async () => {
  const seconds = (later: number) => Math.floor(now / 1000) + later;
  const post = jest.spyOn(apiClient, 'post');
  const token = (expires_at: number) =>
    post.mockResolvedValue({ status: 200, data: { powersync_url: 'https://sync.test', token: 'a', expires_at } });
  const connectsAfter = async (ms: number) => {
    now += ms;
    await resumeAll();
    await selesai();
    return connect.mock.calls.length;
  };
  signIn('u1');
  seluler();
  token(seconds(120));
  replica.setStatus({ connected: false });
  expect(await connectsAfter(0)).toBe(1);
  expect(await connectsAfter(2.5 * MINUTE_MS)).toBe(1);

  // By a clock that is an hour fast, each new token has ended before it comes.
  token(seconds(-3600));
  expect(await connectsAfter(MINUTE_MS)).toBe(2);
  expect(await connectsAfter(MINUTE_MS)).toBe(2);
  expect(await connectsAfter(5 * MINUTE_MS)).toBe(3);
  expect(await connectsAfter(5 * MINUTE_MS)).toBe(3);
});

test('a database that fails is no failure of who asked', async () => {
  databaseFaults.add(/foto_upload_queue/, new Error('disk penuh'));
  await resumeAll();
  expect(logged).toEqual(['[auto-resync] resumeAll failed Error: disk penuh']);
});
