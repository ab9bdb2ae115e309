import { env } from '@/config/env';
import { setNetworkState } from '@/platform/network/index.node';
import { secrets, secureStoreFaults } from '@/platform/secure-store/index.node';
import { purgeTime } from '@/shared/db/purge-time';
import { initNetListener } from '@/shared/network/net';
import { secureStore } from '@/shared/secure/storage';
import { DAY_MS, HOUR_MS } from '@/shared/util/durasi';
import { TestServer } from '@/testing/http-server';
import { until } from '@/testing/until';

import {
  buangToken,
  cabutSesiServer,
  type EntriCabutTertunda,
  kirimCabutTertunda,
  startCabutTertunda,
} from './cabut-sesi';

const KUNCI = 'dorirur.auth.cabut-tertunda';
const server = new TestServer();
const entri = (authToken: string, lainnya: Partial<EntriCabutTertunda> = {}): EntriCabutTertunda => ({
  authToken,
  pushToken: null,
  deviceId: 'hp-1',
  dibuat: Date.now(),
  userId: 'u1',
  ...lainnya,
});
const antrean = async () => ((await secureStore.getJSON<EntriCabutTertunda[]>(KUNCI)) ?? []).map((e) => e.authToken);
const terkirim = () => server.received.map(({ method, headers }) => `${method} ${headers.authorization?.slice(7)}`);
const putus = () => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
const tersambung = () => setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });

beforeAll(async () => {
  initNetListener();
  await server.open();
  jest.replaceProperty(env, 'apiUrl', server.url);
});
afterAll(() => server.close());
beforeEach(async () => {
  tersambung();
  server.received.length = 0;
  server.replyJson(200, {});
  secureStoreFaults.clear();
  await secureStore.remove(KUNCI);
});

test('a session ends with its push registration first, both under its own token', async () => {
  await cabutSesiServer(entri('lama', { pushToken: 'push-1' }));
  await cabutSesiServer(entri('lama'));
  expect(server.received.map(({ method, path, body }) => [method, path, JSON.parse(body) as unknown])).toEqual([
    ['DELETE', '/api/push/token', { token: 'push-1', deviceId: 'hp-1' }],
    ['POST', '/api/auth/sign-out', {}],
    ['DELETE', '/api/push/token', { deviceId: 'hp-1' }],
    ['POST', '/api/auth/sign-out', {}],
  ]);
  expect(server.last.headers).toMatchObject({
    authorization: 'Bearer lama',
    origin: server.url,
    'x-app-source': 'mobile',
    'x-device-id': 'hp-1',
  });
  expect(await antrean()).toEqual([]);
});

test.each([
  [401, 401, 'ended'],
  [403, 404, 'ended'],
  [400, 200, 'ended'],
  [422, 200, 'ended'],
  [429, null, 'waiting'],
  [200, 429, 'waiting'],
  [204, 408, 'waiting'],
  // Without the session nobody could take the registration back any more, and the notices would go on coming.
  [500, null, 'waiting'],
])('answers %d and %d leave it %s', async (push, signOut, outcome) => {
  server.reply = (response, { method }) => response.writeHead((method === 'DELETE' ? push : signOut)!).end();
  await cabutSesiServer(entri('lama'));
  expect(terkirim()).toEqual(signOut === null ? ['DELETE lama'] : ['DELETE lama', 'POST lama']);
  expect(await antrean()).toEqual(outcome === 'ended' ? [] : ['lama']);
});

test('a gateway’s "not found" ends no session', async () => {
  server.reply = (response) => response.writeHead(404).end('<title>Not found</title>');
  await cabutSesiServer(entri('lama'));
  expect(await antrean()).toEqual(['lama']);
});

test('closing the app before the server has answered loses nothing', async () => {
  const tersimpan: string[][] = [];
  server.reply = (response) => void antrean().then((isi) => response.end(String(tersimpan.push(isi))));
  await cabutSesiServer(entri('lama'));
  expect(tersimpan).toEqual([['lama'], ['lama']]);
  expect(await antrean()).toEqual([]);
});

test('a sign-out without a network reaches the server when the network returns', async () => {
  const berhenti = startCabutTertunda(() => null);
  putus();
  await cabutSesiServer(entri('lama'));
  await kirimCabutTertunda();
  expect(terkirim()).toEqual([]);

  tersambung();
  tersambung();
  await until(async () => (await antrean()).length === 0);
  expect(terkirim()).toEqual(['DELETE lama', 'POST lama']);
  berhenti();
});

test('what waited from an earlier run is sent three seconds after the start', async () => {
  await secureStore.setJSON(KUNCI, [entri('lama')]);
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'performance'] });
  startCabutTertunda(() => null)();
  const berhenti = startCabutTertunda(() => null);
  jest.advanceTimersByTime(2999);
  expect(terkirim()).toEqual([]);
  jest.advanceTimersByTime(1);
  await until(async () => (await antrean()).length === 0);
  expect(terkirim()).toEqual(['DELETE lama', 'POST lama']);
  berhenti();
  jest.useRealTimers();
});

test('a pass sends the queue in its order, but nothing older than thirty days', async () => {
  const batas = Date.now() - 30 * DAY_MS;
  // The clock has shown this time for a while.
  for (const lalu of [2 * HOUR_MS, 0]) await purgeTime(Date.now() - lalu);
  await secureStore.setJSON(KUNCI, [
    entri('kuno', { dibuat: batas - 3 * HOUR_MS }),
    entri('lama', { dibuat: batas + 60_000 }),
    entri('baru'),
  ]);
  await kirimCabutTertunda();
  expect(terkirim()).toEqual(['DELETE lama', 'POST lama', 'DELETE baru', 'POST baru']);
  expect(await antrean()).toEqual([]);
});

test('a sign-out on a phone that had lost its date is not years old once the date is right', async () => {
  const jam = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - 1000 * DAY_MS);
  putus();
  for (const lalu of [2 * HOUR_MS, 0]) await purgeTime(Date.now() - lalu);
  await cabutSesiServer(entri('lama'));
  jam.mockRestore();
  tersambung();
  await kirimCabutTertunda();
  expect(terkirim()).toEqual(['DELETE lama', 'POST lama']);
});

test('who has signed in again on this phone keeps the push registration', async () => {
  startCabutTertunda(() => 'u1')();
  await secureStore.setJSON(KUNCI, [entri('milik-u1'), entri('milik-u2', { userId: 'u2' })]);
  await kirimCabutTertunda();
  expect(terkirim()).toEqual(['POST milik-u1', 'DELETE milik-u2', 'POST milik-u2']);

  server.received.length = 0;
  await buangToken('milik-u1', 'u1');
  await buangToken('milik-u2', 'u2');
  expect(terkirim()).toEqual(['POST milik-u1', 'DELETE milik-u2', 'POST milik-u2']);
});

test('a sign-out during a pass is not lost with the entries that are done', async () => {
  await secureStore.setJSON(KUNCI, [entri('lama')]);
  let susulan = Promise.resolve();
  server.reply = (response) => {
    putus();
    susulan = cabutSesiServer(entri('baru'));
    server.replyJson(200, {});
    response.end('{}');
  };
  await kirimCabutTertunda();
  await susulan;
  expect(await antrean()).toEqual(['baru']);
});

test('the newest ten are kept, however fast they come', async () => {
  putus();
  await Promise.all(Array.from({ length: 11 }, (_, i) => cabutSesiServer(entri(`t${i}`))));
  expect(await antrean()).toEqual(Array.from({ length: 10 }, (_, i) => `t${i + 1}`));
});

test('a key store that fails for a moment costs no sign-out that waits', async () => {
  putus();
  await cabutSesiServer(entri('lama'));
  jest.spyOn(secrets, 'get').mockImplementationOnce(() => {
    throw new Error('terkunci');
  });
  await cabutSesiServer(entri('baru'));
  expect(await antrean()).toEqual(['lama', 'baru']);
});

test('a sign-out goes on when the phone cannot store what it owes', async () => {
  putus();
  secureStoreFaults.add(/^set/);
  await expect(cabutSesiServer(entri('lama'))).resolves.toBeUndefined();
});
