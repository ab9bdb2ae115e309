import { mkdirSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

import type * as Sumber from '@/config/peta';
import type * as Keadaan from '@/platform/app-state/index.node';
import { files } from '@/platform/files';
import type * as Log from '@/shared/monitoring/log';
import type * as Jaringan from '@/shared/network/net';
import { TestServer } from '@/testing/http-server';

import type * as Berkas from './tile-berkas';
import type * as Lokal from './tile-lokal';
import type * as Unduhan from './unduhan-tile';

const CACHE = `${files.documents}tile-cache/`;
const server = new TestServer();

/** The app, started anew: it remembers no tiles, and no refusal. */
function mulai() {
  jest.resetModules();
  jest.requireActual<typeof Sumber>('@/config/peta').sumberPeta.osmUrl = server.url;
  return {
    ...jest.requireActual<typeof Unduhan>('./unduhan-tile'),
    ...jest.requireActual<typeof Berkas>('./tile-berkas'),
    ...jest.requireActual<typeof Lokal>('./tile-lokal'),
    ...jest.requireActual<typeof Log>('@/shared/monitoring/log'),
  };
}

const asli = { setTimeout, setImmediate };
const sampai = async (siap: () => unknown) => {
  while (!(await siap())) await new Promise((resolve) => asli.setImmediate(resolve));
};

beforeAll(() => server.open());
beforeEach(async () => {
  server.received.length = 0;
  server.reply = (response) => response.writeHead(200, { 'Content-Type': 'image/png' }).end('gambar');
  await files.remove(CACHE);
  await files.remove(`${files.documents}offline-tiles/`);
});
afterEach(() => jest.useRealTimers());
afterAll(() => server.close());

test('a tile is downloaded once and kept', async () => {
  const app = mulai();
  const uri = `${CACHE}5_25_16.png`;
  expect(app.peekTile(5, 25, 16)).toBeUndefined();
  expect(await Promise.all([app.resolveTile(5, 25, 16), app.resolveTile(5, 25, 16)])).toEqual([uri, uri]);
  expect(app.peekTile(5, 25, 16)).toBe(uri);
  expect(await files.readText(uri)).toBe('gambar');

  expect(await mulai().resolveTile(5, 25, 16)).toBe(uri);
  expect(server.received.map(({ path }) => path)).toEqual(['/5/25/16.png']);
  expect(server.last.headers['user-agent']).toMatch('Dorirur/1.0.0 (+');

  await files.writeText(uri, '');
  await mulai().unduhTile(5, 25, 16);
  expect(await files.readText(uri)).toBe('gambar');
});

test('the offline map comes before any download', async () => {
  const app = mulai();
  const uri = `${app.OFFLINE_TILES_DIR}5/25/16.png`;
  expect(await app.findLocalTile(5, 25, 16)).toBeNull();
  await files.writeText(uri, 'dari bundel');
  expect(await app.findLocalTile(5, 25, 16)).toBeNull();
  app.clearLocalTileCache();
  expect([await app.resolveTile(5, 25, 16), app.peekTile(5, 25, 16)]).toEqual([uri, uri]);
  expect(server.received).toEqual([]);
});

test.each([
  ['for half an hour', 1_800_000],
  ['until the clock is put back', -86_400_000],
])('a server that refuses is left alone %s', async (_, ms) => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance'] });
  await files.writeText(`${CACHE}5_1_1.png`, 'gambar');
  const app = mulai();
  await app.unduhTile(5, 9, 9);

  server.reply = (response) => response.writeHead(200, { 'Content-Type': 'text/html' }).end('Diblokir');
  expect(await app.unduhTile(5, 2, 2)).toBeNull();
  expect(await files.list(CACHE)).toEqual(['5_1_1.png', '5_9_9.png']);
  const ditanya = server.received.length;
  expect([app.tileServerMenolak(), await app.unduhTile(5, 1, 1), await app.unduhTile(5, 3, 3)]).toEqual([
    true,
    null,
    null,
  ]);
  expect(await app.unduhTile(5, 9, 9)).toBe(`${CACHE}5_9_9.png`);
  expect(server.received).toHaveLength(ditanya);

  jest.setSystemTime(Date.now() + ms);
  expect(await app.unduhTile(5, 1, 1)).toBe(`${CACHE}5_1_1.png`);
});

test.each([
  ['a tile', 'image/png', true],
  ['a refusal', 'text/html', false],
])('%s that arrives too late is treated as what it is', async (_what, jenis, disimpan) => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance'] });
  const app = mulai();
  const tiba = new Promise<() => void>((resolve) => {
    server.reply = (response) => resolve(() => response.writeHead(200, { 'Content-Type': jenis }).end('isi'));
  });
  const unduhan = app.unduhTile(5, 25, 16);
  const jawab = await tiba;
  await jest.advanceTimersByTimeAsync(4000);
  expect(await unduhan).toBeNull();

  jawab();
  await sampai(async () => app.tileServerMenolak() || (await files.list(CACHE)).length > 0);
  expect([await files.list(CACHE), app.tileServerMenolak()]).toEqual([disimpan ? ['5_25_16.png'] : [], !disimpan]);
  await sampai(() => app.peekTileUnduhan(5, 25, 16) === (disimpan ? `${CACHE}5_25_16.png` : null));
});

test('a tile that has no answer when the app is left holds nothing up, and is asked for again later', async () => {
  // Android holds all timers while the app is in the background.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance'] });
  const app = mulai();
  const { setAppState } = jest.requireActual<typeof Keadaan>('@/platform/app-state/index.node');
  const diminta = new Promise<void>((resolve) => (server.reply = () => resolve()));
  const unduhan = app.unduhTile(5, 25, 16);
  await diminta;
  setAppState('background');
  expect([await unduhan, await app.unduhTile(5, 25, 17)]).toEqual([null, null]);

  setAppState('active');
  server.reply = (response) => response.writeHead(200, { 'Content-Type': 'image/png' }).end('gambar');
  expect(await app.unduhTile(5, 25, 16)).toBe(`${CACHE}5_25_16.png`);
});

test('a tile that couldn’t be had without a signal is asked for again once that is back', async () => {
  const app = mulai();
  const { useNetStore } = jest.requireActual<typeof Jaringan>('@/shared/network/net');
  const sinyal = (ada: boolean) => useNetStore.setState({ isConnected: ada, type: ada ? 'cellular' : 'none' });
  const { reply } = server;
  server.reply = (response) => response.destroy();
  sinyal(false);
  expect([await app.unduhTile(5, 25, 16), app.peekTileUnduhan(5, 25, 16)]).toEqual([null, null]);
  // The signal returns while another one is on its way.
  let putus = () => {};
  server.reply = (response) => (putus = () => response.destroy());
  const diJalan = app.unduhTile(5, 25, 17);
  await sampai(() => server.last.path === '/5/25/17.png');
  sinyal(true);
  putus();
  expect(await diJalan).toBeNull();

  server.reply = reply;
  const ubin = [16, 17].map((y) => app.unduhTile(5, 25, y));
  expect(await Promise.all(ubin)).toEqual([`${CACHE}5_25_16.png`, `${CACHE}5_25_17.png`]);
});

test('a download that is cut half-way leaves nothing that could be taken for a tile', async () => {
  const app = mulai();
  server.reply = (response) => {
    response.writeHead(200, { 'Content-Type': 'image/png', 'Content-Length': 5000 }).write('separuh');
    asli.setTimeout(() => response.destroy(), 5);
  };
  expect(await app.unduhTile(5, 25, 16)).toBeNull();
  expect([await files.list(CACHE), app.tileServerMenolak()]).toEqual([[], false]);
});

test('the first download of a run clears up', async () => {
  const lama = `${files.cache}tile-peta/`;
  await files.writeText(`${lama}5_1_1.png`, 'lama');
  const folder = fileURLToPath(CACHE);
  mkdirSync(folder, { recursive: true });
  for (let x = 0; x < 8001; x += 1) writeFileSync(`${folder}${x < 2001 ? 12 : 16}_${x}_7.png`, 'gambar');

  const app = mulai();
  const disapu = new Promise((resolve) => {
    app.setLogSink(({ message, context }) => message === 'cache tile disapu' && resolve(context));
  });
  await app.unduhTile(16, 8000, 7);
  expect(await disapu).toEqual({ sebelum: 8001, dibuang: 2001 });
  expect((await files.list(CACHE)).filter((nama) => nama.startsWith('12'))).toEqual([]);
  expect(await files.info(lama)).toBeNull();
});
