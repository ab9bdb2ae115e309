import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
});
afterAll(() => server.close());

interface Buku {
  gangguan: { total: number; terbaru: { id: string }[] };
  temuan: { terbuka: number; tertua: { id: string }[] };
  workOrder: { terbaru: { id: string }[] };
  jaringan: { lines: { id: string }[] };
  perZona: { gangguan: number; temuanTerbuka: number }[];
}

test('the book agrees with the list, its zones with the whole, and its rows open', async () => {
  const adi = await signIn(server, 'adi');
  const baca = async (path: string) => (await adi(`GET /api/buku-penyulang${path}`)).body;
  const { penyulang } = (await baca('/daftar')) as {
    penyulang: { key: string; up3Key: string; gangguan: number; temuanTerbuka: number }[];
  };
  const [pertama, kedua] = penyulang;
  expect(pertama!.gangguan).toBeGreaterThanOrEqual(kedua!.gangguan);

  const buku = (await baca(`?penyulang=${pertama!.key}&up3=${pertama!.up3Key}`)) as Buku;
  expect([buku.gangguan.total, buku.temuan.terbuka]).toEqual([pertama!.gangguan, pertama!.temuanTerbuka]);
  const jumlah = (kolom: 'gangguan' | 'temuanTerbuka') => buku.perZona.reduce((n, zona) => n + zona[kolom], 0);
  expect([jumlah('gangguan'), jumlah('temuanTerbuka')]).toEqual([buku.gangguan.total, buku.temuan.terbuka]);
  for (const [path, baris] of [
    ['gangguan', buku.gangguan.terbaru[0]],
    ['temuan', buku.temuan.tertua[0]],
  ] as const) {
    expect((await adi(`GET /api/${path}/${baris!.id}`)).status).toBe(200);
  }
});

test('only leaders read it, and only about their own feeders', async () => {
  const buku = 'GET /api/buku-penyulang?penyulang=EBONI';
  const status = async (username: string) => (await (await signIn(server, username))(buku)).status;
  expect([await status('fajar'), await status('eko'), await status('citra')]).toEqual([403, 404, 200]);
});
