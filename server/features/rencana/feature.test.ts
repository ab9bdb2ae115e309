import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
});
afterAll(() => server.close());

const ISI = {
  pekerjaan: 'KONSTRUKSI',
  tim: 'HAR KONSTRUKSI',
  tanggalMulai: '2031-05-30',
  tanggalSelesai: '2031-06-02',
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  penyulang: '',
  zona: '',
  segmen: '',
  task: 'Ganti tiang',
  statusPadam: 'PADAM',
  keterangan: '',
};

test('a team lead plans in their own unit; the plan shows in every window that it touches', async () => {
  const eko = await signIn(server, 'eko');
  expect((await eko('POST /api/rencana-kerja', { ...ISI, ulp: 'Tompeha' })).status).toBe(403);
  expect((await eko('POST /api/rencana-kerja', { ...ISI, tanggalSelesai: '2031-05-01' })).status).toBe(400);
  expect((await (await signIn(server, 'joko'))('POST /api/rencana-kerja', ISI)).status).toBe(403);
  const { id } = (await eko('POST /api/rencana-kerja', ISI)).body as { id: string };

  const jendela = async (from: string, to: string) =>
    ((await eko(`GET /api/rencana-kerja?from=${from}&to=${to}`)).body as { rencana: { id: string; task: string }[] })
      .rencana;
  expect(await jendela('2031-06-02', '2031-06-30')).toMatchObject([{ id, ulpKey: 'LAWARO KOTA' }]);
  expect(await jendela('2031-06-03', '2031-06-30')).toEqual([]);
  await eko(`PATCH /api/rencana-kerja/${id}`, { ...ISI, task: 'Ganti FCO' });
  expect((await jendela('2031-05-01', '2031-05-30'))[0]?.task).toBe('Ganti FCO');
  await eko(`DELETE /api/rencana-kerja/${id}`);
  expect(await jendela('2031-05-01', '2031-06-30')).toEqual([]);
});
