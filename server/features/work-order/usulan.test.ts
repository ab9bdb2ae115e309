import { iso, tanggalWita } from '../../demo/waktu';
import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { pelapor } from '../../testing/laporan';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo', jumlahGardu: 400, jumlahLaporan: 100 });
});
afterAll(() => server.close());
const hariIni = () => tanggalWita(server.now());

interface Usulan {
  kunci: string;
  modul: string;
  paket: string;
  gardu: { id: string; ulp: string };
}

async function pemimpin() {
  const send = await signIn(server, 'eko');
  const usulan = async () => ((await send('GET /api/work-order/usulan')).body as { rows: Usulan[] }).rows;
  return {
    send,
    usulan,
    ada: async ({ gardu, modul }: Usulan) =>
      (await usulan()).some((satu) => satu.modul === modul && satu.gardu.id === gardu.id),
    async pesan({ modul, gardu }: Usulan, alasan: string): Promise<string> {
      const wo = { modul, peranPenerima: 'HAR_KONSTRUKSI', catatan: 'Segera', tenggat: null, prioritas: 'NORMAL' };
      const { body } = await send('POST /api/work-order', { ...wo, alasan, asetGarduIds: [gardu.id] });
      return (body as { rows: [{ id: string }] }).rows[0].id;
    },
  };
}

/** Marks the codes of measurements that a test has added. */
const LAGI = '-lagi';

/** Measures a proposal's substation once more, at the same times of the day and with the same result. */
function ukurLagi({ paket }: Usulan) {
  const semua = server.state.laporan['pengukuran-gardu'];
  for (const lama of [...semua.values()].filter(({ idLaporan }) => paket.split('+').includes(idLaporan))) {
    const id = lama.id + LAGI;
    semua.set(id, { ...lama, id, idLaporan: id, tanggal: hariIni(), createdAt: iso(server.now() + 1) });
  }
}

test('a proposal goes when it is dismissed or handed out, and a newer measurement brings it back', async () => {
  const [{ send, usulan, ada, pesan }, petugas] = await Promise.all([pemimpin(), signIn(server, 'fajar')]);
  expect((await petugas('GET /api/work-order/usulan')).status).toBe(403);

  const [pertama, kedua] = (await usulan()) as [Usulan, Usulan];
  const isi = { asetGarduId: pertama.gardu.id, modul: pertama.modul, idLaporan: pertama.paket, alasan: null };
  expect((await send('POST /api/work-order/usulan/abaikan', isi)).status).toBe(200);
  expect(await ada(pertama)).toBe(false);
  ukurLagi(pertama);
  expect(await ada(pertama)).toBe(true);

  await pesan(kedua, 'BEBAN');
  expect(await ada(kedua)).toBe(false);
});

test.each([
  ['proposed work isn’t proposed again once it is done', 'BEBAN', false],
  ['work that was ordered for another reason doesn’t count as the proposed one', 'RUTIN', true],
])('%s, until a newer measurement asks for it', async (_, alasan, lagi) => {
  const { usulan, ada, pesan } = await pemimpin();
  const baru = ({ modul, paket }: Usulan) => modul === 'pemeliharaan_gardu' && !paket.includes(LAGI);
  const satu = (await usulan()).find(baru)!;
  const isi = { tanggal: hariIni(), garduSnapshot: satu.gardu, workOrderId: await pesan(satu, alasan) };
  const [indra, eko] = await Promise.all(['indra', 'eko'].map((nama) => pelapor(server, nama, 'pemeliharaan-gardu')));
  const { laporan } = await indra!.buat(isi);
  await indra!.pindahkan(laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });
  expect(await ada(satu)).toBe(false);
  await eko!.putuskan(laporan.id, 'approve');
  expect(await ada(satu)).toBe(lagi);

  ukurLagi(satu);
  expect(await ada(satu)).toBe(true);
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
