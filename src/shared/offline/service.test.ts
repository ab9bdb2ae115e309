import { utimesSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

import { env } from '@/config/env';
import { files } from '@/platform/files';
import { insertRow } from '@/shared/db/sql';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { setLogSink } from '@/shared/monitoring/log';
import { DAY_MS } from '@/shared/util/durasi';
import { TestServer } from '@/testing/http-server';
import { signIn } from '@/testing/sign-in';

import { downloadForOffline } from './download';
import { offlineFotoPath } from './foto-offline';
import { endpointForKind } from './server-record';
import {
  getOfflineData,
  listOfflineForUser,
  markAutoPinCompleted,
  runCleanup,
  unpinOffline,
  updateLastAccessed,
} from './service';
import { setupAutoPinTriggers } from './triggers';

const NOW = Date.UTC(2026, 0, 5, 8);
const server = new TestServer();
let logged: string[] = [];

const photo = (name: string) => `${server.url}/foto/${name}.jpg`;
const photoFile = (name: string) => offlineFotoPath(photo(name));
const isThere = async (name: string) => (await files.info(photoFile(name))) !== null;

beforeAll(async () => {
  await server.open();
  jest.replaceProperty(env, 'apiUrl', server.url);
  jest.replaceProperty(env, 'cdnUrl', server.url);
  setLogSink(({ message }) => logged.push(message));
});
beforeEach(async () => {
  jest.useFakeTimers({ now: NOW, doNotFake: ['setTimeout', 'clearTimeout', 'setImmediate', 'nextTick'] });
  await initDatabase();
  await getDb().run('DELETE FROM offline_downloads');
  await files.remove(`${files.documents}offline-foto/`);
  signIn('u1');
  server.received.length = 0;
  logged = [];
});
afterAll(async () => {
  await server.close();
  await resetDbConnection();
});

/** Answers the record, and every photo but "hilang". */
function serve(record: object): void {
  server.reply = (response, { path }) => {
    if (path?.startsWith('/api/')) response.end(JSON.stringify(record));
    else response.writeHead(path?.includes('hilang') ? 404 : 200).end('GIF89a');
  };
}

const pin = (resourceId: string, names: string[], options = {}) =>
  downloadForOffline('temuan', resourceId, { fetchDetail: () => ({ fotoUrls: names.map(photo) }), ...options });

describe('pinning', () => {
  test('keeps the record and each of its photos once, for 30 days', async () => {
    const record = {
      laporan: { fotoSebelumUrls: [photo('a')], fotoSesudahUrls: 'rusak' },
      items: [{ fotoUrls: [photo('a'), '', photo('hilang'), photo('b')] }],
    };
    serve(record);
    const pinned = await downloadForOffline('eksekusi_p0', 'e1');
    expect(pinned).toEqual({
      id: 'eksekusi_p0:e1',
      userId: 'u1',
      kind: 'eksekusi_p0',
      resourceId: 'e1',
      data: record,
      fotoLocalPaths: [photoFile('a'), photoFile('b')],
      autoPinned: false,
      pinnedAt: NOW,
      lastAccessedAt: NOW,
      expiresAt: NOW + 30 * DAY_MS,
      savedAt: NOW,
    });
    expect(await getOfflineData('eksekusi_p0', 'e1')).toEqual(pinned);
    expect(server.received.map(({ path }) => path)).toEqual([
      '/api/laporan-eksekusi-p0/e1',
      '/foto/a.jpg',
      // Asked twice: the second answer shows whether it is the server's own.
      '/foto/hilang.jpg',
      '/foto/hilang.jpg',
      '/foto/b.jpg',
    ]);
  });

  test.each([
    ['none downloaded', ['hilang'], {}, []],
    ['none there', [], {}, null],
    ['none wanted', ['a'], { includeFoto: false }, null],
  ])('stores a record also with %s of its photos', async (_name, names, options, expected) => {
    serve({});
    expect((await pin('t1', names, options)).fotoLocalPaths).toEqual(expected);
  });

  test('again replaces everything, also the owner', async () => {
    serve({});
    await pin('t1', ['a'], { autoPinned: true });
    signIn('u2');
    await pin('t1', [], { ttlMs: 5 });
    expect(await listOfflineForUser()).toMatchObject([
      { userId: 'u2', autoPinned: false, fotoLocalPaths: null, expiresAt: NOW + 5 },
    ]);
  });

  test('stores nothing when the record cannot be had, or nobody is signed in any more', async () => {
    server.replyJson(404, { message: 'Temuan tidak ada' });
    await expect(downloadForOffline('temuan', 't1')).rejects.toMatchObject({ status: 404 });
    const fetchDetail = () => signIn(null);
    await expect(downloadForOffline('temuan', 't1', { fetchDetail })).rejects.toThrow('user belum login');
    await expect(downloadForOffline('temuan', 't1')).rejects.toThrow('downloadForOffline: user belum login');
    expect(await getDb().all('SELECT id FROM offline_downloads')).toEqual([]);
  });
});

test.each([
  ['temuan', '0190-a', '/api/temuan/0190-a'],
  ['kms_row', 'k1', '/api/laporan-kms-row/k1'],
  ['work_order', '../users?id=1#/x', '/api/work-order/..%2Fusers%3Fid%3D1%23%2Fx'],
])('a record of kind %s with the id %s is asked at %s', (kind, id, expected) => {
  expect(endpointForKind(kind, id)).toBe(expected);
  expect(new URL(expected, server.url).pathname).toBe(expected);
});

test.each(['.', '..'])('the id "%s" is refused, since it would change the path', (id) => {
  expect(() => endpointForKind('temuan', id)).toThrow();
});

test('unpinning deletes the photos that no other row lists', async () => {
  serve({});
  await pin('t1', ['a', 'b']);
  signIn('u2');
  await pin('t2', ['b']);
  await unpinOffline('temuan', 't1');
  expect([await isThere('a'), await isThere('b')]).toEqual([false, true]);
  expect(logged.pop()).toBe('offline download unpinned');
  await unpinOffline('temuan', 't1');
  expect(logged.pop()).not.toBe('offline download unpinned');
});

describe('cleaning up', () => {
  const old = NOW - 30 * DAY_MS - 1;

  test.each<[string, { auto_pinned: number; last_accessed_at: number; expires_at: number | null }, number]>([
    ['a pin before its end', { auto_pinned: 0, last_accessed_at: NOW, expires_at: NOW + 1 }, 0],
    ['one at its end', { auto_pinned: 0, last_accessed_at: NOW, expires_at: NOW }, 1],
    ['one without an end', { auto_pinned: 0, last_accessed_at: NOW, expires_at: null }, 1],
    ['one that nobody looked at for 30 days', { auto_pinned: 0, last_accessed_at: old, expires_at: NOW + 1 }, 1],
    ['an automatic pin that nobody looked at', { auto_pinned: 1, last_accessed_at: old, expires_at: null }, 0],
    ['an automatic pin past its end', { auto_pinned: 1, last_accessed_at: NOW, expires_at: NOW }, 1],
  ])('%s', async (_name, row, removed) => {
    const fixed = { id: 'temuan:t1', user_id: 'u1', kind: 'temuan', resource_id: 't1', data: '{}', pinned_at: 0 };
    await insertRow(getDb(), 'offline_downloads', { ...fixed, ...row });
    expect(await runCleanup()).toEqual({ removed, freedBytes: 0 });
    expect(logged.filter((message) => message === 'offline downloads cleanup')).toHaveLength(removed);
  });

  test('frees the photos that no surviving row lists', async () => {
    serve({});
    await pin('t1', ['a', 'b', 'c'], { ttlMs: 1 });
    await pin('t2', ['c', 'a'], { ttlMs: 1 });
    await pin('t3', ['b'], { autoPinned: true });
    expect(await runCleanup(NOW + 1)).toEqual({ removed: 2, freedBytes: 12 });
    expect([await isThere('a'), await isThere('b'), await isThere('c')]).toEqual([false, true, false]);
  });

  test('frees the photos of a month ago that no row lists, such as those of the map’s popups', async () => {
    serve({});
    await pin('t1', ['a']);
    for (const name of ['b', 'c']) await files.writeText(photoFile(name), 'foto');
    for (const name of ['a', 'b']) utimesSync(fileURLToPath(photoFile(name)), 0, (NOW - 31 * DAY_MS) / 1000);
    expect(await runCleanup()).toEqual({ removed: 0, freedBytes: 4 });
    expect([await isThere('a'), await isThere('b'), await isThere('c')]).toEqual([true, false, true]);
  });
});

test('a pin is renewed by being looked at, and an automatic one is given its end', async () => {
  serve({});
  await pin('t1', [], { autoPinned: true });
  jest.setSystemTime(NOW + DAY_MS);
  await updateLastAccessed('temuan', 't1');
  await markAutoPinCompleted('temuan', 't1');
  expect(await getOfflineData('temuan', 't1')).toMatchObject({
    autoPinned: false,
    lastAccessedAt: NOW + DAY_MS,
    expiresAt: NOW + 8 * DAY_MS,
  });
});

test('triggers pin what they name, until they are ended', async () => {
  serve({});
  const subscribers = new Set<(id: string) => void>();
  const subscribe = (callback: (id: string) => void) => {
    subscribers.add(callback);
    return () => void subscribers.delete(callback);
  };
  const broken = () => () => {
    throw new Error('sudah berakhir');
  };
  const stop = setupAutoPinTriggers([
    { kind: 'work_order', subscribe: broken },
    { kind: 'temuan', subscribe },
  ]);
  subscribers.forEach((callback) => callback('t1'));
  while (!(await getOfflineData('temuan', 't1'))) await new Promise(setImmediate);
  expect(await getOfflineData('temuan', 't1')).toMatchObject({ autoPinned: true, expiresAt: null });
  stop();
  expect(subscribers.size).toBe(0);
});
