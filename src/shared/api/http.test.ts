import type { ServerResponse } from 'node:http';
import { inspect } from 'node:util';

import { stopClock } from '@/testing/clock';
import { TestServer } from '@/testing/http-server';
import { until } from '@/testing/until';

import { createHttpClient, HttpError, NO_ANSWER } from './http';

const server = new TestServer();
beforeAll(() => server.open());
afterAll(() => server.close());
afterEach(() => jest.useRealTimers());

const client = createHttpClient({
  baseUrl: () => server.url,
  timeoutMs: 60_000,
  headers: { 'Content-Type': 'application/json' },
});

async function failureOf(request: Promise<unknown>): Promise<HttpError> {
  const failure: unknown = await request.then(
    () => null,
    (caught: unknown) => caught,
  );
  expect(failure).toBeInstanceOf(HttpError);
  return failure as HttpError;
}

test.each([
  ['{"a":1}', { data: { a: 1 } }],
  ['"ok"', { data: 'ok' }],
  ['null', { data: null }],
  ['', { data: null, isEmpty: true }],
])('a body of %j is given as %j', async (body, answer) => {
  server.reply = (response) => response.end(body);
  expect(await client.get('/data')).toEqual({ status: 200, ...answer });
});

test('a request carries its JSON body, headers and query, a DELETE too', async () => {
  server.replyJson(200, null);
  const params = { q: 'a b&c', halaman: 2, kosong: undefined };
  await client.delete('/token?v=1', { token: 't' }, { params, headers: { 'content-type': 'application/x+json' } });
  expect(server.last).toMatchObject({
    method: 'DELETE',
    path: '/token?v=1&q=a+b%26c&halaman=2',
    body: '{"token":"t"}',
    headers: { 'content-type': 'application/x+json' },
  });
});

test.each([
  ['Kabel ter\0kelupas', 'Kabel terkelupas'],
  [String.raw`C:\u0000`, String.raw`C:\u0000`],
  ['\\\0\0"\n', '\\"\n'],
])('of the text %j, which may come from a PDF, %j is sent', async (catatan, dikirim) => {
  server.replyJson(200, null);
  await client.post('/data', { mutations: [{ payload: { catatan, [catatan]: 1 } }] });
  expect(JSON.parse(server.last.body)).toEqual({ mutations: [{ payload: { catatan: dikirim, [dikirim]: 1 } }] });
});

test.each([
  ['{"message":"Sedang perawatan"}', false],
  ['', false],
  ['{"id":"a"}', true],
])('a write that is answered with %j counts as done without a look at its record: %s', async (body, terjawab) => {
  server.reply = (response) => response.end(body);
  const isDone = jest.fn().mockResolvedValueOnce(true).mockResolvedValue(false);
  await client.post('/data', {}, { isDone });
  expect(isDone).toHaveBeenCalledTimes(terjawab ? 0 : 1);
  if (terjawab) return;
  for (const options of [{ isDone }, { expectsObject: true }]) await failureOf(client.post('/data', {}, options));
});

test('a form is sent as one, whatever type the caller names', async () => {
  const form = new FormData();
  form.append('file', new Blob(['isi foto']), 'foto.jpg');
  await client.post('/foto', form, { headers: { 'Content-Type': 'multipart/form-data' } });
  expect(server.last.headers['content-type']).toMatch(/^multipart\/form-data; boundary=/);
  expect(server.last.body).toContain('isi foto');
});

test('a path can never lead to another host', async () => {
  for (const path of ['@jahat.example/x', '//jahat.example/x']) await client.get(path);
  expect(server.received.slice(-2).map(({ path }) => path)).toEqual(['/@jahat.example/x', '/jahat.example/x']);
});

test.each<[string, (response: ServerResponse) => void, boolean]>([
  ['a lost answer', (response) => response.destroy(), true],
  ['a gateway’s error', (response) => response.writeHead(502).end('<h1>Bad Gateway</h1>'), true],
  ['the server’s own error', (response) => response.writeHead(500).end('{"message":"Kesalahan"}'), true],
  ['its refusal', (response) => response.writeHead(409).end('{"error":"Sudah berubah"}'), false],
])('after %s, a write is looked for in its record: %#', async (_, reply, dicari) => {
  server.reply = reply;
  const isDone = jest.fn().mockResolvedValueOnce(true).mockRejectedValue(new Error('no signal'));
  if (dicari) await client.post('/data', {}, { isDone });
  await failureOf(client.post('/data', {}, { isDone }));
  expect(isDone.mock.calls).toEqual(dicari ? [[undefined], [undefined]] : []);
});

describe('without a whole answer of the server the failure has no status', () => {
  const headers = { 'Content-Type': 'application/json' };

  test('when a public Wi-Fi sends its login page instead', async () => {
    server.reply = (response) => response.end('<h1>Masuk ke Wi-Fi</h1>');
    const { status, message } = await failureOf(client.post('/laporan', {}));
    expect([status, message]).toEqual([undefined, 'Server tidak memberi jawaban yang dikenali.']);
  });

  test('when the body comes too late', async () => {
    server.reply = (response) => response.writeHead(200, headers).write('{"a":');
    const { status, message } = await failureOf(client.get('/lambat', { timeoutMs: 40 }));
    expect([status, message]).toEqual([undefined, 'Server terlalu lama menjawab. Coba lagi.']);
  });

  test('when the caller cancels', async () => {
    const caller = new AbortController();
    server.reply = () => caller.abort();
    const { status, message } = await failureOf(client.get('/batal', { signal: caller.signal }));
    expect([status, message]).toEqual([undefined, 'Permintaan dibatalkan.']);
  });

  test('when the connection breaks inside the body', async () => {
    server.reply = (response) => {
      response.writeHead(200, headers).write('{"a":');
      setImmediate(() => response.destroy());
    };
    const { status, message } = await failureOf(client.get('/putus'));
    expect([status, message]).toEqual([undefined, 'Tidak bisa terhubung ke server. Cek koneksi Anda.']);
  });
});

test('on a slow line large lists go two at a time, the last one first, and get longer, until some minutes later', async () => {
  stopClock();
  const asked = new Map<string, ServerResponse>();
  server.reply = (response, { path }) => void asked.set(path![1]!, response);
  const read = (names: string, limit = 10_000) =>
    Promise.all([...names].map((path) => client.get(path, { params: { limit } })));
  const areAsked = (names: string) => until(() => [...asked.keys()].sort().join('') === names);
  const answer = (names: string) => [...names].forEach((path) => asked.get(path)!.end('{}'));
  const first = failureOf(read('a'));
  await areAsked('a');
  await jest.advanceTimersByTimeAsync(60_000);
  expect((await first).message).toBe(NO_ANSWER.tooLate);

  const lists = read('bcde');
  const page = read('p', 30);
  await areAsked('abcp');
  answer('p');
  await page;
  await jest.advanceTimersByTimeAsync(100_000);
  answer('b');
  await areAsked('abcep');
  answer('ce');
  await areAsked('abcdep');
  answer('d');
  await lists;

  await jest.advanceTimersByTimeAsync(600_000);
  const later = read('fgh');
  await areAsked('abcdefghp');
  answer('fgh');
  await later;
});

test('lists that the server is late with hold up none of another path, nor the next of their own', async () => {
  stopClock();
  const asked: string[] = [];
  server.reply = (_, { path }) => void asked.push(path![1]!);
  const read = (names: string) =>
    Promise.all([...names].map((path) => failureOf(client.get(path, { params: { limit: 10_000 } }))));
  // After the first, the line counts as slow.
  for (const [names, first] of [
    ['t', 't'],
    ['tttab', 'att'],
  ] as const) {
    asked.length = 0;
    const lists = read(names);
    await until(() => asked.sort().join('') === first);
    await jest.advanceTimersByTimeAsync(300_000);
    await lists;
  }
});

test('a refusal keeps request and answer, and shows neither token nor body to whoever prints it', async () => {
  server.replyJson(422, { nama: 'data pribadi' });
  const headers = { Authorization: 'Bearer rahasia' };
  const failure = await failureOf(client.post('/laporan', { password: 'sandi' }, { headers }));
  expect(failure).toMatchObject({ method: 'POST', path: '/laporan', status: 422, body: { nama: 'data pribadi' } });
  expect(failure.headers.get('authorization')).toBe('Bearer rahasia');
  expect(inspect(failure, { depth: 9 }) + JSON.stringify(failure)).not.toMatch(/rahasia|pribadi|sandi/);
});
