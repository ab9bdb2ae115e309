import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { isiGaleri } from '../../testing/foto';
import { fotoDemo } from '../foto/demo/adegan';

let server: StandIn;
beforeAll(async () => {
  server = await startServer();
  await isiGaleri(server, { jumlah: 3, tanggal: '2026-01-04' });
  await isiGaleri(server, { jumlah: 58, tanggal: '2026-01-05' });
  const [first] = server.state.laporan['eksekusi-row'].values();
  first!.collageUrl = fotoDemo('A', 'kolase-pangkas');
});
afterAll(() => server.close());

const read = async (username: string, query: string) =>
  (await (await signIn(server, username))(`GET /api/galeri-foto?${query}`)).body as {
    total: number;
    foto: { id: string }[];
  };

test('lists photos by pages, the newest day first, and counts all of each day', async () => {
  const [first, second] = [await read('eko', 'limit=60'), await read('eko', 'limit=60&offset=60')];
  expect(second).toEqual({
    foto: [
      expect.objectContaining({
        tanggal: '2026-01-04',
        grup: 'Sesudah',
        modul: 'eksekusi-row',
        kodeLaporan: 'ROW-LWK-0001',
        fotoPath: '/foto/ROW-LWK-0001/pangkas-1.jpg',
        url: `${server.url}/foto/ROW-LWK-0001/pangkas-1.jpg`,
      }),
    ],
    total: 61,
    offset: 60,
    count: 1,
    jumlahPerTanggal: { '2026-01-04': 3, '2026-01-05': 58 },
    terpotong: false,
  });
  expect(new Set([...first.foto, ...second.foto].map(({ id }) => id)).size).toBe(61);
});

test.each([
  ['eko', 'collage=1', 62],
  ['eko', 'collage=only', 1],
  ['eko', 'from=2026-01-04&to=2026-01-04', 3],
  ['eko', 'modul=temuan,eksekusi-p0', 0],
  ['hadi', 'modul=eksekusi-row', 0],
])('shows %s with %s so many photos: %d', async (username, query, total) => {
  expect((await read(username, query)).total).toBe(total);
});
