import { tanggalWita } from '../../demo/waktu';
import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
});
afterAll(() => server.close());

interface Baris {
  userId?: string;
  nama: string;
  poin: number;
  urutan: number;
}

const tanya = async (username: string, path: string) => (await signIn(server, username))(`GET /api/poin/${path}`);

test.each([
  ['eko', 'eksekusi_row', 'ulpPetugas', 'nama'],
  ['hadi', 'eksekusi_p0', 'userId', 'userId'],
  ['indra', 'pemeliharaan_jtmr', 'userId', 'userId'],
] as const)(
  "%s: a row's points on the board of %s are the sum of its entries",
  async (username, modul, nama, kunci) => {
    const { peringkat } = (await tanya(username, `peringkat?modul=${modul}`)).body as { peringkat: Baris[] };
    expect(peringkat.map(({ urutan }) => urutan)).toEqual([...peringkat.keys()].map((ke) => ke + 1));
    const akun = [...server.state.accounts.values()].find((satu) => satu.username === username)!;
    const baris = peringkat.find((satu) => satu.userId === akun.id || satu.nama === akun.ulp)!;
    const rincian = await tanya(
      username,
      `laporan?modul=${modul}&limit=5000&${nama}=${encodeURIComponent(baris[kunci]!)}`,
    );
    const { laporan } = rincian.body as { laporan: Baris[] };
    expect(laporan.reduce((jumlah, { poin }) => jumlah + poin, 0)).toBeCloseTo(baris.poin);
  },
);

test("the demo's board has a podium from the first day of a month on", async () => {
  const hariIni = tanggalWita(Date.now());
  const papan = await tanya('hadi', `peringkat?modul=eksekusi_p0&ulp=LAWARO%20KOTA&from=${hariIni}&to=${hariIni}`);
  expect((papan.body as { peringkat: Baris[] }).peringkat.length).toBeGreaterThan(3);
});

test('inspectors have no board, and an unknown module has none either', async () => {
  expect((await tanya('fajar', 'peringkat?modul=eksekusi_p0')).status).toBe(403);
  expect((await tanya('eko', 'peringkat?modul=constructor')).status).toBe(404);
});
