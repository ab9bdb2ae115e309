import { InfiniteQueryObserver, QueryObserver } from '@tanstack/react-query';

import { databaseFaults } from '@/platform/database/index.node';
import { keyValueStore } from '@/platform/key-value';
import { TEXTS_LOST } from '@/platform/key-value/types';
import { setNetworkState } from '@/platform/network/index.node';
import type { SessionUser } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { catatKerusakan, setKerusakanHandler } from '@/shared/db/kerusakan';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { setLogSink } from '@/shared/monitoring/log';
import { answerDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { signIn, testUser } from '@/testing/sign-in';

import { queryClient } from './query-client';
import { startServices } from './services';

const turns = () => jest.advanceTimersByTimeAsync(100);
const shown = () => useDialogs.getState().waiting[0];

let stop: () => void;
async function start() {
  jest.useFakeTimers();
  stop = startServices();
  await turns();
}
afterEach(async () => {
  stop();
  queryClient.clear();
  await resetDbConnection();
});

test('the user is told when nothing can be stored, and can try again', async () => {
  databaseFaults.add(/./, new Error('disk penuh'));
  await start();
  expect(shown()?.message).toContain('disk penuh');

  databaseFaults.clear();
  const [, tryAgain] = shown()!.buttons;
  answerDialog(shown()!, tryAgain);
  await turns();
  expect(shown()).toBeUndefined();
  expect(await getDb().all('SELECT id FROM mutation_queue')).toEqual([]);
});

test('a phone that is full when the app starts asks for room, where the database only speaks of an I/O error', async () => {
  databaseFaults.add(/./, new Error('[op-sqlite] sqlite query error: disk I/O error'));
  await start();
  expect(shown()?.message).toMatch(/HP penuh\. Kosongkan ruang/);
  answerDialog(shown()!, shown()!.buttons[0]);
  databaseFaults.clear();
});

test('who closes that notice and makes room needs no restart', async () => {
  const started: string[] = [];
  setLogSink(({ message }) => started.push(message));
  databaseFaults.add(/journal_mode/);
  signIn('u1');
  await start();
  answerDialog(shown()!, shown()!.buttons[0]);
  databaseFaults.clear();
  await jest.advanceTimersByTimeAsync(31_000);
  expect(started).toContain('mutation worker started');
  expect(shown()).toBeUndefined();
});

test('a user whose unsent work may be lost with a damaged database reads of it once, also when no screen was there then', async () => {
  const damage = () => catatKerusakan(getDb(), { isWhole: false });
  await initDatabase();
  setKerusakanHandler(() => {});
  await damage();
  await start();
  expect(shown()?.message).toMatch(/belum terkirim mungkin ada yang hilang/);
  answerDialog(shown()!, shown()!.buttons[0]);
  stop();
  await start();
  expect(shown()).toBeUndefined();

  await damage();
  await turns();
  answerDialog(shown()!, shown()!.buttons[0]);
});

test('a user whose drafts may be lost with the file that they are in reads of it once', async () => {
  await keyValueStore.set(TEXTS_LOST, 'true');
  await start();
  expect(shown()?.message).toMatch(/draf .* mungkin ada yang hilang/);
  answerDialog(shown()!, shown()!.buttons[0]);
  stop();
  await start();
  expect(shown()).toBeUndefined();
});

test('what waits is sent also when the screens start anew with somebody signed in', async () => {
  const started: string[] = [];
  setLogSink(({ message }) => started.push(message));
  signIn('u1');
  for (const _time of [1, 2]) {
    await start();
    stop();
  }
  expect(started.filter((message) => message === 'mutation worker started')).toHaveLength(2);
});

test('what one user fetched is never shown to the next', async () => {
  await start();
  const keptFor = (user: SessionUser | null) => {
    queryClient.setQueryData(['temuan'], []);
    useAuth.setState({ user });
    return queryClient.getQueryData(['temuan']) !== undefined;
  };
  const fajar = testUser({ id: 'u1', role: 'INSPEKSI' });
  expect(keptFor(fajar)).toBe(true);
  expect(keptFor({ ...fajar, role: 'INSPEKTOR' })).toBe(true);
  expect(keptFor({ ...fajar, id: 'u2' })).toBe(false);
  expect(keptFor(null)).toBe(false);
});

test('who is given another unit by the manager sees the lists of that unit at once, and keeps what an open form was filled from', async () => {
  await start();
  signIn('u1');
  const read = jest.fn<string | undefined, []>(() => useAuth.getState().user?.ulp ?? '');
  const options = { queryFn: read, staleTime: Infinity };
  const watching = new QueryObserver(queryClient, { ...options, queryKey: ['temuan'] });
  const ofForm = new QueryObserver(queryClient, { ...options, queryKey: ['isian'], gcTime: 0 });
  const stops = [watching, ofForm].map((one) => one.subscribe(() => {}));
  await turns();
  useAuth.setState(({ user }) => ({ user: user && { ...user, image: 'baru.jpg' } }));
  useAuth.setState(({ user }) => ({ user: user && { ...user, ulp: 'Muara' } }));
  await turns();
  expect([watching.getCurrentResult().data, read.mock.calls.length]).toEqual(['Muara', 3]);
  stops.forEach((stopWatching) => stopWatching());
});

test('what was refused in an offline session is read again once there is one of the server', async () => {
  await start();
  signIn('u1', { sesiServer: false });
  const read = jest.fn().mockRejectedValueOnce(new Error('401')).mockResolvedValue('isi');
  const watching = new QueryObserver(queryClient, {
    queryKey: ['temuan'],
    queryFn: read as () => unknown,
    retry: false,
  });
  const stopWatching = watching.subscribe(() => {});
  await turns();
  expect(watching.getCurrentResult().status).toBe('error');

  signIn('u1');
  await turns();
  expect(watching.getCurrentResult().data).toBe('isi');
  stopWatching();
});

test('what couldn’t be read without a signal is read again when it is back, and what was read stays', async () => {
  await start();
  signIn('u1');
  const lost = new Error('tanpa sinyal');
  const read = jest.fn().mockResolvedValue('isi');
  const failing = jest.fn().mockRejectedValueOnce(lost).mockResolvedValue('isi');
  // Its next page has a "Coba lagi" of its own. A new read would begin with the first one.
  const pageByPage = jest.fn().mockResolvedValueOnce('halaman 1').mockRejectedValue(lost);
  const options = (name: string, queryFn: () => unknown) => ({ queryKey: [name], queryFn, retry: false });
  const pages = new InfiniteQueryObserver(queryClient, {
    ...options('halaman', pageByPage),
    initialPageParam: 1,
    getNextPageParam: () => 2,
  });
  const watching = [
    new QueryObserver(queryClient, options('terbaca', read)),
    new QueryObserver(queryClient, options('gagal', failing)),
  ];
  const stops = [pages, ...watching].map((one) => one.subscribe(() => {}));
  await turns();
  await pages.fetchNextPage();

  setNetworkState({ isConnected: false });
  await turns();
  setNetworkState({ isConnected: true });
  await turns();
  expect([read, failing, pageByPage].map(({ mock }) => mock.calls.length)).toEqual([1, 2, 2]);
  expect(watching[1]!.getCurrentResult().data).toBe('isi');
  stops.forEach((stopWatching) => stopWatching());
});
