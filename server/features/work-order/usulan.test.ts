import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo', jumlahGardu: 400, jumlahLaporan: 100 });
});
afterAll(() => server.close());

interface Usulan {
  kunci: string;
  modul: string;
  paket: string;
  gardu: { id: string; ulp: string };
}

test('a proposal goes when it is dismissed or handed out, and a newer measurement brings it back', async () => {
  const [pemimpin, petugas] = await Promise.all([signIn(server, 'eko'), signIn(server, 'fajar')]);
  expect((await petugas('GET /api/work-order/usulan')).status).toBe(403);
  const usulan = async () => ((await pemimpin('GET /api/work-order/usulan')).body as { rows: Usulan[] }).rows;
  const ada = async ({ gardu, modul }: Usulan) =>
    (await usulan()).some((satu) => satu.modul === modul && satu.gardu.id === gardu.id);

  const [pertama, kedua] = (await usulan()) as [Usulan, Usulan];
  const isi = { asetGarduId: pertama.gardu.id, modul: pertama.modul, idLaporan: pertama.paket, alasan: null };
  expect((await pemimpin('POST /api/work-order/usulan/abaikan', isi)).status).toBe(200);
  expect(await ada(pertama)).toBe(false);
  const laporan = [...server.state.laporan['pengukuran-gardu'].values()];
  const terukur = laporan.find(({ idLaporan }) => pertama.paket.startsWith(idLaporan))!;
  const baru = { ...terukur, id: 'baru', idLaporan: 'UKR-BARU', tanggal: '2999-01-01' };
  server.state.laporan['pengukuran-gardu'].set('baru', baru);
  expect(await ada(pertama)).toBe(true);

  const wo = { modul: kedua.modul, peranPenerima: 'HAR_KONSTRUKSI', catatan: 'Segera', tenggat: null };
  const lengkap = { ...wo, prioritas: 'NORMAL', alasan: 'BEBAN', asetGarduIds: [kedua.gardu.id] };
  expect((await pemimpin('POST /api/work-order', lengkap)).status).toBe(200);
  expect(await ada(kedua)).toBe(false);
});

test('a balancing rests on what was measured before it, and a measurement opens by its code', async () => {
  const send = await signIn(server, 'fajar');
  const wo = [...server.state.workOrder.values()].find(({ modul }) => modul === 'penyeimbangan_gardu')!;
  const sebelum = wo.createdAt.slice(0, 10);
  const alamat = `GET /api/aset-gardu/${wo.asetGarduId}/ukur-acuan` as const;
  const { body } = await send(`${alamat}?sebelum=${sebelum}`);
  const { acuan, terbaru } = body as Record<
    'acuan' | 'terbaru',
    { siang: { idLaporan: string; pctUnbalance: number } }
  >;
  expect(acuan.siang.pctUnbalance).toBeGreaterThan(20);
  expect(terbaru.siang.pctUnbalance).toBeLessThan(10);
  expect((await send(alamat)).body).toMatchObject({ acuan: terbaru, terbaru });
  const detail = await send(`GET /api/laporan-pengukuran-gardu/${acuan.siang.idLaporan}/detail`);
  expect(detail.body).toMatchObject({ laporan: { idLaporan: acuan.siang.idLaporan } });
});
