import { createHash } from 'node:crypto';

import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { pelapor } from '../../testing/laporan';
import { pasangFoto } from './tempat';

let server: StandIn;
let token: string;
beforeEach(async () => {
  server = await startServer({ data: 'demo' });
  await enter('hadi');
});
afterEach(() => server.close());

async function enter(username: string) {
  await signIn(server, username);
  token = [...server.state.sessions.keys()].at(-1)!;
}

const hashOf = (content: string) => createHash('sha256').update(content).digest('hex');

async function ask(path: string, body?: FormData | object) {
  const app = ['source', 'version', 'platform', 'os-version'].map((name) => [`x-app-${name}`, 'uji']);
  const phone = ['x-device-id', 'x-device-model', 'x-request-id', 'x-client-timestamp'].map((name) => [name, 'uji']);
  const isForm = body instanceof FormData;
  const response = await fetch(new URL(path, server.url), {
    method: body ? 'POST' : 'GET',
    headers: {
      ...Object.fromEntries([...app, ...phone]),
      authorization: `Bearer ${token}`,
      ...(body && !isForm && { 'content-type': 'application/json' }),
    },
    body: isForm ? body : JSON.stringify(body),
  });
  const text = await response.text();
  return { status: response.status, body: text.startsWith('{') ? (JSON.parse(text) as Record<string, unknown>) : text };
}

const place = { resourceType: 'temuan', resourceId: 't1', group: 'eviden', index: 1 };

function upload(content: string, fields: object = place, { hash = hashOf(content), type = 'image/jpeg' } = {}) {
  const form = new FormData();
  form.append('file', new Blob([content], { type }) as unknown as string);
  for (const [name, value] of Object.entries({ hash, ...fields })) form.append(name, String(value));
  return ask('/api/photos/upload', form);
}

test('photos stand in their places, whatever the order in which they come', async () => {
  server.state.berfoto.temuan.set('t1', { id: 't1', createdBy: server.state.sessions.get(token) });
  await upload('kedua');
  await upload('pertama', { ...place, index: 0 });
  const { body } = await upload('kedua, baru');
  expect(await upload('kedua, baru')).toEqual({ status: 200, body: { ...(body as object), deduped: true } });

  const urls = server.state.berfoto.temuan.get('t1')!.fotoEvidenUrls as string[];
  const seen = await Promise.all([...urls, '/api/temuan/t1/foto/1?grup=eviden'].map((address) => ask(address)));
  expect(seen.map((answer) => answer.body)).toEqual(['pertama', 'kedua, baru', 'kedua, baru']);
  expect((await ask('/api/temuan/t1/foto/2?grup=eviden')).status).toBe(404);
  expect(server.ledger.photos).toHaveLength(3);
});

test('behind the list that phones see, a photo replaces none', () => {
  const baris = { fotoEvidenUrls: [] as string[] };
  const order = [
    ['a', 1, 'hp 1'],
    ['x', 1, 'hp 2'],
    ['y', 2, 'hp 3'],
    ['b', 3, 'hp 1'],
    ['c', 4, 'hp 1'],
  ] as const;
  for (const [hash, index, hp] of order)
    pasangFoto({ baris, medan: 'fotoEvidenUrls' }, { hash, group: 'eviden', index, hp });
  expect(baris.fotoEvidenUrls.map((url) => url.split('/')[2])).toEqual(['a', 'x', 'y', 'b', 'c']);
});

test('a report is shown by its best photo', async () => {
  await enter('adi');
  const [id] = server.state.laporan['pemeliharaan-jtmr'].keys();
  await upload('selesai', { resourceType: 'laporan_pemeliharaan_jtmr', resourceId: id, group: 'sesudah', index: 0 });
  expect((await ask(`/api/laporan-pemeliharaan-jtmr/${id}/foto/thumbnail`)).body).toBe('selesai');
});

test('a photo that was refused can be put into its record later, without being sent again', async () => {
  expect((await upload('a')).status).toBe(404);
  server.state.berfoto.temuan.set('t1', { id: 't1', createdBy: server.state.sessions.get(token) });
  const attach = (more: object) => ask('/api/photos/attach-by-hash', { hash: hashOf('a'), ...place, ...more });
  expect((await attach({ parentChildId: 'j1' })).status).toBe(409);
  expect((await attach({ hash: hashOf('b') })).status).toBe(404);
  expect(await attach({})).toMatchObject({ status: 200, body: { url: expect.stringContaining(hashOf('a')) } });
});

test.each(['HAR_ROW', 'MANAGER_ULP'] as const)(
  'the photos of a report arrive after its author has become %s, who may not change such reports',
  async (role) => {
    const { send, buat } = await pelapor(server, 'hadi', 'eksekusi-p0');
    const { laporan } = await buat();
    const rekan = await (await pelapor(server, 'kiki', 'eksekusi-p0')).buat();
    [...server.state.accounts.values()].find(({ username }) => username === 'hadi')!.role = role;
    const kirim = (resourceId: string) =>
      upload('a', { resourceType: 'laporan_eksekusi_p0', resourceId, group: 'sebelum', index: 0 });
    expect([await kirim(laporan.id), await kirim(rekan.laporan.id)]).toMatchObject([{ status: 200 }, { status: 403 }]);
    // His phone looks there before it sends one, or it would replace a colleague's.
    const { body } = await send(`GET /api/laporan-eksekusi-p0/${laporan.id}`);
    expect(body).toMatchObject({ fotoSebelumUrls: [expect.stringContaining(hashOf('a'))] });
  },
);

test('what the app must not send is refused', async () => {
  server.state.berfoto.inspeksi_gardu.set('i1', { id: 'i1', createdBy: 'orang lain' });
  server.state.berfoto.temuan.set('t2', { id: 't2', createdBy: 'orang lain' });
  const inspection = { ...place, resourceType: 'inspeksi_gardu', resourceId: 'i1' };
  const { index, ...rest } = place;
  expect([
    await upload('a', place, { hash: hashOf('b') }),
    await upload('a', { index, ...rest }),
    await upload('a', { ...place, jurusanId: 'j1' }),
    await upload('<script>', place, { type: 'text/html' }),
    await upload('a', inspection),
    await upload('a', { ...place, resourceId: 't2' }),
  ]).toMatchObject([
    { status: 400 },
    { status: 400 },
    { status: 400 },
    { status: 415 },
    { status: 404, body: { category: 'rbac' } },
    { status: 403 },
  ]);
});
