import { safeParse, string, ValiError } from 'valibot';

import { env } from '@/config/env';
import { setLogSink } from '@/shared/monitoring/log';
import { getDeviceId } from '@/shared/secure/device';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { TestServer } from '@/testing/http-server';

import { apiClient, normalizeError, setSesiDitolakHandler } from './client';
import { HttpError } from './http';

const server = new TestServer();
const elsewhere = new TestServer();
const rejected = jest.fn();

beforeAll(async () => {
  await Promise.all([server.open(), elsewhere.open()]);
  jest.replaceProperty(env, 'apiUrl', server.url);
  setSesiDitolakHandler(rejected);
});
afterAll(() => Promise.all([server.close(), elsewhere.close()]));

beforeEach(async () => {
  rejected.mockClear();
  await secureStore.set(SECURE_KEYS.authToken, 'token-a');
});

test('every request names the session, the app and the phone', async () => {
  await apiClient.get('/api/me', { headers: { authorization: 'Bearer lain' } });
  const first = server.last.headers;
  expect(first).toMatchObject({
    authorization: 'Bearer token-a',
    origin: server.url,
    accept: 'application/json',
    'content-type': 'application/json',
    'x-app-source': 'mobile',
    'x-app-version': '1.0.0',
    'x-app-platform': 'android',
    'x-app-os-version': '14',
    'x-device-id': await getDeviceId(),
    'x-device-model': 'Ponsel Uji',
    'x-request-id': expect.stringMatching(/^[0-9a-f]{8}-[0-9a-f]{4}-7/),
    'x-client-timestamp': expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/),
  });

  await secureStore.remove(SECURE_KEYS.authToken);
  await apiClient.get(`${server.url}/api/me`);
  expect(server.last.headers.authorization).toBeUndefined();
  expect(server.last.headers['x-device-id']).toBe(first['x-device-id']);
  expect(server.last.headers['x-request-id']).not.toBe(first['x-request-id']);
});

test('another server learns neither the token nor the phone', async () => {
  await apiClient.get(`${elsewhere.url}/foto.jpg`);
  const names = Object.keys(elsewhere.last.headers);
  expect(names.filter((name) => name === 'authorization' || name === 'origin' || name.startsWith('x-'))).toEqual([]);
});

describe('a 401 ends the server session', () => {
  const store = (token: string | null) => () =>
    token === null ? secureStore.remove(SECURE_KEYS.authToken) : secureStore.set(SECURE_KEYS.authToken, token);

  test.each([
    ['when it rejects the stored token', '/api/me', store('token-a'), 1],
    ['but not from a sign-in or password path', '/api/auth/change-password', store('token-a'), 0],
    ['but not after another token was stored', '/api/me', store('token-b'), 0],
    ['but not after the token was removed', '/api/me', store(null), 0],
  ])('%s', async (_, path, meanwhile, calls) => {
    server.reply = (response) => void meanwhile().then(() => response.writeHead(401).end());
    await expect(apiClient.get(path)).rejects.toMatchObject({ status: 401 });
    expect(rejected).toHaveBeenCalledTimes(calls);
  });

  test('but not when a public Wi-Fi or a gateway on the way answers with a page of its own', async () => {
    server.reply = (response) => response.writeHead(401).end('\n<h1>Authorization Required</h1>');
    await expect(apiClient.get('/api/me')).rejects.toMatchObject({ status: 401 });
    expect(rejected).not.toHaveBeenCalled();
  });

  test('but not when the request carried none', async () => {
    await secureStore.remove(SECURE_KEYS.authToken);
    server.reply = (response) => void store('token-b')().then(() => response.writeHead(401).end());
    await expect(apiClient.get('/api/me')).rejects.toMatchObject({ status: 401 });
    expect(rejected).not.toHaveBeenCalled();
  });
});

test('failures are logged without token and body', async () => {
  const entries: unknown[] = [];
  const undo = setLogSink((entry) => entries.push(entry));
  server.replyJson(500, { pribadi: true });
  await apiClient.post('/api/laporan', { password: 'sandi' }).catch(() => {});
  server.reply = (response) => response.destroy();
  await apiClient.get('/api/me').catch(() => {});
  undo();
  const message = 'Tidak bisa terhubung ke server. Cek koneksi Anda.';
  expect(entries).toEqual([
    { level: 'warn', message: 'API error', context: { status: 500, url: '/api/laporan', method: 'POST' } },
    { level: 'warn', message: 'API network error', context: { url: '/api/me', message } },
  ]);
});

describe('normalizeError', () => {
  const answered = (status: number, data: unknown) =>
    new HttpError(`Server merespons dengan status ${status}`, request, { status, data });
  const request = { method: 'GET', path: '/x', headers: new Headers() };

  test.each([
    ['prefers the message for people', answered(400, { error: 'bad', message: 'Salah' }), 400, 'Salah'],
    ['keeps an empty message', answered(400, { error: 'bad', message: '' }), 400, ''],
    ['takes the error text', answered(409, { error: 'Bentrok', message: null }), 409, 'Bentrok'],
    ['names the status of a text answer', answered(502, 'Bad Gateway'), 502, 'Server merespons dengan status 502'],
    ['names the status of an empty answer', answered(500, null), 500, 'Server merespons dengan status 500'],
  ])('%s', (_, failure, status, message) => {
    expect(normalizeError(failure)).toEqual({
      status,
      message,
      isNetworkError: false,
      isServerError: status >= 500,
    });
  });

  test.each([
    [new HttpError('Terlalu lama', request), 'Terlalu lama', true],
    [new Error('penuh'), 'penuh', false],
    [new ValiError(safeParse(string(), null).issues!), 'Server tidak memberi jawaban yang dikenali.', false],
    ['teks', 'Unknown error', false],
    [undefined, 'Unknown error', false],
  ])('gives %p no status', (failure, message, isNetworkError) => {
    expect(normalizeError(failure)).toStrictEqual({ message, isNetworkError, isServerError: false });
  });
});
