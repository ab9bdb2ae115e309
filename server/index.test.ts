import * as v from 'valibot';

import { mutation } from './core/mutation';
import { route } from './core/router';
import { records } from './core/state';
import { startServer, type StandIn } from './index';
import { createClient, signIn } from './testing/client';

const log = jest.fn();
const extra = [
  route('GET /api/uji/:nama', { roles: ['ADMIN'] }, ({ params, user }) => ({ ...params, oleh: user.username })),
  route('POST /api/uji', { body: v.object({ jumlah: v.number() }) }, ({ body }) => body),
  route('GET /api/rusak', {}, () => {
    throw new Error('di luar dugaan');
  }),
];

let server: StandIn;
beforeEach(async () => {
  server = await startServer({ extra, log, controls: true });
});
afterEach(() => server.close());

test('checks address, method, token, role and body before a handler runs', async () => {
  const admin = await signIn(server, 'adi');
  const officer = await signIn(server, 'hadi');
  const nobody = createClient(server, 'palsu');

  expect(await admin('GET /api/uji/a%2Fb')).toEqual({ status: 200, body: { nama: 'a/b', oleh: 'adi' } });
  expect(await admin('POST /api/uji', { jumlah: 2 })).toEqual({ status: 200, body: { jumlah: 2 } });
  const refused = [
    [404, await admin('GET /api/tidak-ada')],
    [405, await admin('DELETE /api/uji/a')],
    [401, await nobody('GET /api/uji/a')],
    [403, await officer('GET /api/uji/a')],
    [400, await admin('POST /api/uji', { jumlah: '2' })],
    [400, await admin('POST /api/uji', '{"jumlah":')],
    [413, await admin('POST /api/uji', 'x'.repeat(5_000_000))],
    [500, await admin('GET /api/rusak')],
  ] as const;
  for (const [status, answer] of refused) {
    expect(answer).toEqual({ status, body: expect.objectContaining({ error: expect.any(String) }) });
  }
  expect(log).toHaveBeenCalledWith(expect.stringContaining('di luar dugaan'));
});

test('asks for the app’s headers, and lets pages from other addresses send them', async () => {
  const bare = await fetch(`${server.url}/api/me`);
  expect([bare.status, await bare.text()]).toEqual([400, expect.stringContaining('x-device-id')]);

  const preflight = await fetch(`${server.url}/api/me`, { method: 'OPTIONS' });
  expect(preflight.headers.get('access-control-allow-headers')).toContain('x-device-id');
  expect(preflight.headers.get('access-control-allow-methods')).toContain('DELETE');
});

test('remembers what it received, without passwords and tokens', async () => {
  const officer = await signIn(server, 'hadi');
  await officer('GET /api/aset-gardu?search=LWK');

  expect(server.ledger.received).toEqual([
    expect.objectContaining({ method: 'POST', path: '/api/auth/sign-in/email', username: null, status: 200 }),
    expect.objectContaining({ path: '/api/aset-gardu', query: 'search=LWK', username: 'hadi', status: 200 }),
  ]);
  const ledger = await (await fetch(`${server.url}/__uji/ledger`)).text();
  expect(JSON.parse(ledger)).toEqual(server.ledger);
  expect(ledger).not.toContain('lapangan');
  expect(ledger).not.toContain([...server.state.sessions.keys()][0]);
});

describe('fails on demand', () => {
  const change = { currentPassword: 'lapangan', newPassword: 'sandi-baru', revokeOtherSessions: false };
  const send = async () => (await signIn(server, 'hadi'))('POST /api/auth/change-password', change);
  const path = '/api/auth/change-password';

  test.each([
    ['drop-before', 'lapangan'],
    ['drop-after', 'sandi-baru'],
  ] as const)('%s: the connection breaks and the password is then %s', async (how, password) => {
    server.fail({ path, how });
    await expect(send()).rejects.toThrow('fetch failed');
    expect(await signIn(server, 'hadi', password).then((client) => client('GET /api/me'))).toMatchObject({
      status: 200,
    });
  });

  test('with a status and body of choice, as often as asked, for one method and what lies below a path', async () => {
    const admin = await signIn(server, 'adi');
    const stop = server.fail({ path: '/api', method: 'GET', times: 3, how: { status: 503, body: { error: 'sibuk' } } });
    expect(await admin('GET /api/me')).toEqual({ status: 503, body: { error: 'sibuk' } });
    expect((await admin('POST /api/uji', { jumlah: 1 })).status).toBe(200);
    expect((await admin('GET /api/aset-gardu')).status).toBe(503);
    stop();
    expect((await admin('GET /api/me')).status).toBe(200);
  });

  test('in sight of browsers, which resend by themselves on a connection that stays open', async () => {
    expect((await fetch(`${server.url}/api/me`)).headers.get('connection')).toBe('close');
  });

  test('with HTML, also when asked over HTTP, and late', async () => {
    await fetch(`${server.url}/__uji/gagal`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ path: '/api/me', how: 'html' }),
    });
    expect((await fetch(`${server.url}/api/me`)).headers.get('content-type')).toContain('text/html');

    server.fail({ path: '/api/me', how: { lateMs: 40 } });
    const before = performance.now();
    expect((await fetch(`${server.url}/api/me`)).status).toBe(400);
    expect(performance.now() - before).toBeGreaterThan(39);
  });
});

test('prefers a fixed segment to a parameter, whichever is registered first', async () => {
  const other = await startServer({ extra: [route('GET /api/aset-gardu/uji', {}, () => ({ tetap: true }))] });
  expect((await (await signIn(other, 'adi'))('GET /api/aset-gardu/uji')).body).toEqual({ tetap: true });
  await other.close();
});

const buat = mutation('uji.create', { payload: v.unknown() }, () => {});
test.each([
  ['GET /api/aset-gardu/:', [route('GET /api/aset-gardu/:lain', {}, () => null)]],
  ['uji.create', [buat, buat]],
  ['state.gardu', [records('gardu', () => new Map())]],
])('does not start with %s registered twice', async (name, twice) => {
  await expect(startServer({ extra: twice })).rejects.toThrow(`${name} is registered twice`);
});

test('names the port that is taken', async () => {
  const port = Number(new URL(server.url).port);
  await expect(startServer({ port })).rejects.toThrow(`uses port ${port}`);
});

test('closes at once while somebody waits for an answer that never comes', async () => {
  server.fail({ path: '/api/me', how: 'no-answer' });
  const waiting = expect(fetch(`${server.url}/api/me`)).rejects.toThrow('fetch failed');
  while (server.ledger.received.length === 0) await new Promise(setImmediate);
  await server.close();
  await waiting;
});
