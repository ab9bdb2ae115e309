import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
});
afterAll(() => server.close());

interface Jawaban {
  kelompok: { kunci: string; lebih: boolean; hasil: { jenis: string; id: string; label: string; ulp?: string }[] }[];
}
const cari = async (username: string, q: string) =>
  (await (
    await signIn(server, username)
  )(`GET /api/cari?q=${encodeURIComponent(q)}`)) as {
    status: number;
    body: Jawaban;
  };

test('finds all kinds of records, five of each, within the units of whoever asks', async () => {
  const { body } = await cari('adi', 'lawaro kota');
  expect(body.kelompok).toHaveLength(19);
  expect(body.kelompok.every(({ hasil, lebih }) => hasil.length === 5 || !lebih)).toBe(true);
  expect((await cari('maya', 'lawaro kota')).body.kelompok).toEqual([]);
});

test('a code comes first, and a feeder brings its names', async () => {
  const [gardu] = server.state.gardu.values();
  const { kelompok } = (await cari('eko', gardu!.kodeGardu.toLowerCase())).body;
  expect(kelompok[0]).toMatchObject({ kunci: 'gardu', hasil: [{ id: gardu!.id, label: gardu!.kodeGardu }] });
  const { ulp, penyulang } = server.state.segmen[0]!;
  const jawaban = (await cari('adi', penyulang)).body;
  expect(jawaban.kelompok[0]).toMatchObject({ kunci: 'penyulang', hasil: [{ ulp, penyulang, label: penyulang }] });
});

test('refuses a single letter', async () => {
  expect((await cari('adi', ' a ')).status).toBe(400);
});
