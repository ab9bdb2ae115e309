/*
 * Tests the substation register over HTTP against one demo server that is started once and shared,
 * with one signed-in user for most requests. Expected ids are looked up directly in the server's
 * state, then asked for through the routes. The tests share that state, and the one that files a
 * measurement leaves it there for those after it.
 */
import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { pelapor } from '../../testing/laporan';
import { type Gardu } from './gardu';
import { type RiwayatGardu } from './riwayat';

let server: StandIn;
let send: Awaited<ReturnType<typeof signIn>>;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
  send = await signIn(server, 'fajar');
});
afterAll(() => server.close());

/**
 * Returns the body without looking at the status, so refused queries are sent directly below.
 */
const list = async (query: string) => (await send(`GET /api/aset-gardu?${query}`)).body as { gardu: Gardu[] };

test('lists the register by pages, unit and text', async () => {
  expect(await list('limit=5000')).toMatchObject({ total: 2000, count: 2000, limit: 5000, offset: 0 });
  // Only 10 rows are left after offset 1990, though 30 are asked for.
  expect(await list('limit=30&offset=1990')).toMatchObject({ total: 2000, count: 10 });
  // The prefix "ULP" and the lower-case search must both still match. The set reduces the rows to
  // their distinct pairs of unit and feeder, so one stray row would show.
  const { gardu } = await list('ulp=ULP%20Tompeha&search=eboni&limit=5000');
  expect(new Set(gardu.map(({ ulp, penyulang }) => `${ulp} ${penyulang}`))).toEqual(new Set(['Tompeha Eboni']));
  // Values just outside the allowed ranges.
  for (const query of ['limit=0', 'limit=10001', 'offset=-1']) {
    expect((await send(`GET /api/aset-gardu?${query}`)).status).toBe(400);
  }
});

test('finds one by id or code', async () => {
  // The code is asked for in lower case and comes back as stored.
  const { body } = await send('GET /api/aset-gardu/by-kode/lwk0001');
  const { id, kodeGardu } = body as Gardu;
  expect(kodeGardu).toBe('LWK0001');
  expect((await send(`GET /api/aset-gardu/${id}`)).body).toEqual(body);
  expect((await send('GET /api/aset-gardu/tidak-ada')).status).toBe(404);
});

test('tells the history newest first, and serves a replaced photo as its entry had it', async () => {
  // Taking the id from an entry ensures that this substation has a history.
  const { asetGarduId: id } = [...server.state.riwayatGardu.values()][0]!;
  const { history } = (await send(`GET /api/aset-gardu/${id}/history`)).body as { history: RiwayatGardu[] };
  expect(history.map(({ action }) => action)).toEqual(['UPDATE', 'UPDATE', 'CREATE']);

  // The photo requests use fetch directly, so they need a token of their own: the key of the first
  // session.
  const headers = { Authorization: `Bearer ${[...server.state.sessions.keys()][0]}` };
  const foto = (path: string) => fetch(`${server.url}/api/aset-gardu/${id}/foto/${path}`, { headers });
  const isi = async (path: string) => (await foto(path)).text();
  // The phone has the time from its replica, which writes it in its own way.
  const dulu = `v=${encodeURIComponent(history[1]!.verifiedAt.replace('T', ' ').replace('.000', ''))}`;
  // No entry has the time 123, so that request gets the present nameplate, which must differ from
  // the older one.
  expect(await isi(`nameplate/0?w=40&${dulu}`)).not.toBe(await isi('nameplate/0?w=40&v=123'));
  // The trafo photo exists now but not in the older entry. A 404 shows that the present photo does
  // not stand in for it.
  expect([(await foto('trafo/0?w=40')).status, (await foto(`trafo/0?${dulu}`)).status]).toEqual([200, 404]);
});

test('gives a health index only to a substation with an approved measurement of the last half year', async () => {
  const laporan = [...server.state.laporan['pengukuran-gardu'].values()];
  const index = async (id: unknown) => (await send(`GET /api/aset-gardu/${String(id)}/health-index`)).body;
  // CLOSED is the status that counts as approved.
  const disetujui = laporan.find(({ status }) => status === 'CLOSED')!;
  expect(await index(disetujui.asetGarduId)).toMatchObject({ skor: expect.any(Number) as number });
  // A substation that no measurement refers to, whatever its status. Its findings alone must not
  // give it a score.
  const belum = [...server.state.gardu.keys()].find((id) => laporan.every(({ asetGarduId }) => asetGarduId !== id));
  expect(await index(belum)).toMatchObject({ skor: null, kategori: null, pengukuran: { siang: null, malam: null } });
});

test('a measurement counts at the substation that was measured, whichever code the phone has sent', async () => {
  const [gardu] = [...server.state.gardu.values()].filter(({ ulp }) => ulp === 'Lawaro Kota');
  const lain = [...server.state.gardu.values()].find(({ ulp }) => ulp === 'Tompeha')!;
  const eko = await pelapor(server, 'eko', 'pengukuran-gardu');
  const tanggal = new Date().toISOString().slice(0, 10);
  // The two references disagree: the code names one substation, the snapshot's id another. The id
  // must win.
  const { laporan } = await eko.buat({ tanggal, kodeGardu: lain.kodeGardu, garduSnapshot: { id: gardu!.id } });
  // Approves the report directly in the state; the index would pass over it otherwise.
  laporan.status = 'CLOSED';
  const diukur = async ({ id }: Gardu) => {
    const { body } = await send(`GET /api/aset-gardu/${id}/health-index`);
    return (body as { pengukuran: { siang: { idLaporan: string } | null } }).pengukuran.siang?.idLaporan;
  };
  expect(await diukur(gardu!)).toBe(laporan.idLaporan);
  // The other substation may have a measurement of its own, so only this report is ruled out.
  expect(await diukur(lain)).not.toBe(laporan.idLaporan);
});

test('has the same demo data after a restart, each code and number once', async () => {
  // A second server beside the first must build equal rows, so the demo data may not depend on
  // chance.
  const again = await startServer({ data: 'demo' });
  expect(again.state.gardu).toEqual(server.state.gardu);
  await again.close();
  const gardu = [...server.state.gardu.values()];
  // A set drops duplicates, so its size is 2000 only if no code repeats.
  expect(new Set(gardu.map(({ kodeGardu }) => kodeGardu)).size).toBe(2000);
  expect(new Set(gardu.map(({ ssotNumber }) => ssotNumber)).size).toBe(2000);
});
