import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
});
afterAll(() => server.close());

const TITIK = { latitude: -0.9, longitude: 122.94 };
const KOSONG = { jenis: null, ukuranTiang: null, jumlahSirkuit: null, jumlahTiang: 1 };
const ISI = { ...TITIK, ...KOSONG, ssotNumberEam: null, assetNumberEam: null, keterangan: null };
const UNIT = { kategori: 'JTR', up3Key: 'LAWARO', ulpKey: 'TOMPEHA' };

interface Tiang {
  id: string;
  nomorTiang: string;
  ulp: string;
}

test('the summary counts what the list has, and the qualities can be asked for', async () => {
  const adi = await signIn(server, 'adi');
  const baca = async (query: string) => (await adi(`GET /api/aset-tiang${query}`)).body as Record<string, number>;
  const ringkas = await baca('/ringkasan');
  expect(ringkas.jtm! + ringkas.jtr!).toBe(ringkas.total);
  for (const [status, jumlah] of [
    ['tanpa_koordinat', ringkas.tanpaKoordinat],
    ['belum_dipakai', ringkas.belumDipakai],
  ] as const) {
    expect(jumlah).toBeGreaterThan(0);
    expect((await baca(`?status=${status}&limit=1`)).total).toBe(jumlah);
  }
  expect((await baca('/titik')).total).toBe(ringkas.total! - ringkas.tanpaKoordinat!);
});

test('a pole is added under the next free number, moved with its lines, and deleted unless a line uses it', async () => {
  const eko = await signIn(server, 'eko');
  expect((await eko('POST /api/aset-tiang', { ...UNIT, ...ISI })).status).toBe(403);
  const citra = await signIn(server, 'citra');
  const baru = (await citra('POST /api/aset-tiang', { ...UNIT, ...ISI })).body as Tiang;
  expect([baru.ulp, baru.nomorTiang.length]).toEqual(['Tompeha', 5]);
  const sama = { ...UNIT, ...ISI, nomorTiang: baru.nomorTiang };
  expect((await citra('POST /api/aset-tiang', sama)).status).toBe(409);
  expect((await citra(`PATCH /api/aset-tiang/${baru.id}`, { kategori: 'JTM' })).status).toBe(400);
  expect((await citra(`DELETE /api/aset-tiang/${baru.id}`)).status).toBe(200);
  expect((await citra(`GET /api/aset-tiang/${baru.id}`)).status).toBe(404);

  const { tiangId } = server.state.jaringan.saluran[0]!.tiang[1]!;
  const panjang = async () => {
    const { lines } = (await citra('GET /api/aset-jaringan/lines?kategori=JTM')).body as { lines: Panjang[] };
    return lines[0]!.panjangMeter;
  };
  const semula = await panjang();
  expect((await citra(`PATCH /api/aset-tiang/${tiangId}`, TITIK)).status).toBe(200);
  expect(await panjang()).toBeGreaterThan(semula);
  expect((await citra(`DELETE /api/aset-tiang/${tiangId}`)).status).toBe(409);
});

interface Panjang {
  panjangMeter: number;
}
