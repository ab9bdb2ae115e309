import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { type Laporan } from '../laporan/laporan';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
  await signIn(server, 'adi');
});
afterAll(() => server.close());

/** As a view of a photo does: with the session's token and nothing else. */
async function load(address: string) {
  const [token] = server.state.sessions.keys();
  const response = await fetch(new URL(address, server.url), { headers: { authorization: `Bearer ${token}` } });
  const bytes = Buffer.from(await response.arrayBuffer());
  return { status: response.status, type: response.headers.get('content-type'), bytes, width: bytes.readUInt32BE(16) };
}

test('a report’s photos have whole addresses, which need a session', async () => {
  const { body } = await (await signIn(server, 'adi'))('GET /api/laporan-eksekusi-row?limit=1');
  const [address] = (body as { laporan: Laporan[] }).laporan[0]!.fotoSebelumUrls as string[];
  expect(address).toMatch(`${server.url}/foto/`);
  expect(await load(`${address}?v=1a47e90b&w=200`)).toMatchObject({ status: 200, type: 'image/png', width: 200 });
  expect((await fetch(address!)).status).toBe(401);

  const meta = await (await signIn(server, 'adi'))('POST /api/foto-meta/batch', { urls: [address] });
  expect(meta.body).toEqual({ [address!]: { blurhash: expect.any(String) } });
});

test.each([
  ['eksekusi-row', () => 'foto/sebelum/0'],
  ['eksekusi-p0', () => 'foto/collage'],
  ['penebangan-ekstra', () => 'foto/collage/0'],
  ['pemeliharaan-gardu', ({ id }: Laporan) => `eviden/${id}/foto/sesudah/0`],
  ['penyeimbangan-gardu', () => 'foto/eviden_gardu'],
  ['penyeimbangan-gardu', ({ jurusan }: Laporan) => `foto/fn_sesudah?jurusanId=${jurusan?.[1]?.id}`],
] as const)('finds photos of %s by their group', async (family, path) => {
  const report = [...server.state.laporan[family].values()].find(({ mode }) => mode !== 'INDUK')!;
  const address = `/api/laporan-${family}/${report.id}/${path(report)}`;
  expect((await load(address)).status).toBe(200);
  expect((await load(address.replace(/foto\/\w+/, 'foto/lain'))).status).toBe(404);
});
