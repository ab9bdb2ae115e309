/*
 * Runs photo requests against one server with demo data, which the tests share and whose state
 * they also read and change directly. `load` fetches an address with the first session in that
 * state, so a sign-in has to come before it. From there the tests check who gets a photo, at which
 * width and type, which placeholder belongs to it, and whether the demo's scenes can be read and
 * drawn.
 */
import { lukis } from '../../gambar/lukis';
import { denganGambar } from '../../gambar/skia';
import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { type Laporan } from '../laporan/laporan';
import { bacaAdegan, fotoTemuan } from './demo/adegan';
import { FOTO_UJI } from './uji';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
  await signIn(server, 'adi');
});
afterAll(() => server.close());

/** As a view of a photo does: with the session's token and nothing else. */
async function load(address: string) {
  const [token] = server.state.sessions.keys();
  // A path is resolved against the server's address, while a whole address stays as it is, so both
  // can be passed.
  const response = await fetch(new URL(address, server.url), { headers: { authorization: `Bearer ${token}` } });
  const bytes = Buffer.from(await response.arrayBuffer());
  return {
    status: response.status,
    type: response.headers.get('content-type'),
    bytes,
    width: await denganGambar(bytes, (image) => Promise.resolve(image.width())),
  };
}

test('a report’s photos have whole addresses, which need a session', async () => {
  const { body } = await (await signIn(server, 'adi'))('GET /api/laporan-eksekusi-row?limit=1');
  const [address] = (body as { laporan: Laporan[] }).laporan[0]!.fotoSebelumUrls as string[];
  expect(address).toMatch(`${server.url}/foto/`);
  expect(await load(`${address}?v=1a47e90b&w=200`)).toMatchObject({ status: 200, type: 'image/jpeg', width: 200 });
  expect((await fetch(address!)).status).toBe(401);
  const headers = { authorization: `Bearer ${[...server.state.sessions.keys()][0]}` };
  expect((await fetch(address!, { headers })).headers.get('vary')).toBe('authorization');

  // The missing photo is asked for as well: it must be left out of the answer without failing the
  // whole batch.
  const meta = await (
    await signIn(server, 'adi')
  )('POST /api/foto-meta/batch', { urls: [address, server.url + FOTO_UJI.hilang] });
  // A blurhash of 4 by 4 components starts with U (3 + 3 * 9 = 30) and has 4 + 2 * 16 = 36
  // characters.
  expect(meta.body).toEqual({ [address!]: { blurhash: expect.stringMatching(/^U.{35}$/) } });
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
  // Only the group changes, so the same record is found and the 404 comes from its lack of such
  // photos.
  expect((await load(address.replace(/foto\/\w+/, 'foto/lain'))).status).toBe(404);
});

test('a photo from a phone is made narrower but never wider, and its placeholder has its colour', async () => {
  const bytes = await lukis({ lebar: 300, tinggi: 200 }, 'PNG', (kuas) => kuas.kotak([0, 0, 300, 200], '#ff0000'));
  // The key stands where an upload's hash would, as the second part of the address.
  server.state.foto.set('merah', { type: 'image/png', bytes });
  const address = `${server.url}/foto/merah/sebelum.jpg`;
  expect(await load(`${address}?w=100`)).toMatchObject({ type: 'image/jpeg', width: 100 });
  // 400 is not below the upload's own 300, so the stored PNG comes back byte for byte instead of a
  // drawn JPEG.
  expect(await load(`${address}?w=400`)).toMatchObject({ type: 'image/png', bytes });

  // Letters 3 to 6 are the mean colour in base 83.
  const meta = await (await signIn(server, 'adi'))('POST /api/foto-meta/batch', { urls: [address] });
  // #ff0000 is 16711680, in base 83 the digits 29, 18, 70 and 45, written T, I, : and j.
  expect(meta.body).toEqual({ [address]: { blurhash: expect.stringMatching(/^U.TI:j/) } });
});

test('has photos that make trouble', async () => {
  const answers = await Promise.all([FOTO_UJI.hilang, FOTO_UJI.halaman, FOTO_UJI.webp].map(load));
  expect(answers).toMatchObject([
    { status: 404 },
    { status: 200, type: 'text/html; charset=utf-8' },
    { status: 200, type: 'image/webp', width: 60 },
  ]);
});

test('has a scene for every defect of the master list, before and after its repair', () => {
  const alamat = server.state.master.temuan.flatMap(({ jenis }) => [
    fotoTemuan('A', jenis),
    fotoTemuan('A', jenis, 1, { selesai: true }),
  ]);
  // Comparing with an empty list makes a failure show the addresses that name no scene.
  expect(alamat.filter((satu) => !bacaAdegan(satu))).toEqual([]);
});

test('can draw every scene that the demo data names', async () => {
  // Maps turn into {} in JSON, so their rows are spread first. The text then gives up addresses at
  // any depth of a record.
  const semua = JSON.stringify(
    [
      ...Object.values(server.state.laporan),
      ...[server.state.temuan, server.state.gardu, server.state.hasilInspeksiRutin, server.state.inspeksiGardu],
      ...[server.state.gangguan, server.state.peralatan, server.state.workOrder],
    ].map((rows: Map<string, object>) => [...rows.values()]),
  );
  // Keyed by scene, so that each is drawn once, from the last address that names it.
  const scenes = new Map(
    [...semua.matchAll(/\/foto\/[^/]+\/([a-z-]+)[^"]*/g)].map(([address, scene]) => [scene, address]),
  );
  // Without this, a pattern that matches nothing would let the loop below pass.
  expect(scenes.size).toBeGreaterThan(10);
  for (const address of scenes.values())
    expect([address, (await load(`${address}?w=20`)).width]).toEqual([address, 20]);
});
