import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { type Laporan } from '../laporan/laporan';

let server: StandIn;
beforeAll(async () => {
  const now = () => Date.parse('2027-01-01T01:00:00+08:00');
  server = await startServer({ data: 'demo', jumlahLaporan: 0, jumlahGardu: 50, now });
});
afterAll(() => server.close());

test('an hour after midnight the stock of the new month is counted', async () => {
  const laporan = (id: string, tanggal: string, jumlah: number) => {
    const materials = [{ materialId: id, pemilik: 'JMK', jumlah }];
    return { id, status: 'CLOSED', ulp: 'LAWARO KOTA', tanggal, materials } as unknown as Laporan;
  };
  const semua = server.state.laporan['pemeliharaan-gardu'];
  semua.set('lama', laporan('lama', '2026-12-31', 2)).set('baru', laporan('baru', '2027-01-01', 3));
  const { body } = await (await signIn(server, 'eko'))('GET /api/material/sisa-stok?ulp=LAWARO%20KOTA');
  const terpakai = (body as { sisa: { saldo: number }[] }).sisa.filter(({ saldo }) => saldo < 0);
  expect(terpakai).toEqual([{ materialId: 'baru', pemilik: 'JMK', saldo: -3 }]);
});
