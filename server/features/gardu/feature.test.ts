import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { type Gardu } from './gardu';

let server: StandIn;
let send: Awaited<ReturnType<typeof signIn>>;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
  send = await signIn(server, 'fajar');
});
afterAll(() => server.close());

const list = async (query: string) => (await send(`GET /api/aset-gardu?${query}`)).body as { gardu: Gardu[] };

test('lists the register by pages, unit and text', async () => {
  expect(await list('limit=5000')).toMatchObject({ total: 2000, count: 2000, limit: 5000, offset: 0 });
  expect(await list('limit=30&offset=1990')).toMatchObject({ total: 2000, count: 10 });
  const { gardu } = await list('ulp=ULP%20Tompeha&search=eboni&limit=5000');
  expect(new Set(gardu.map(({ ulp, penyulang }) => `${ulp} ${penyulang}`))).toEqual(new Set(['Tompeha Eboni']));
  for (const query of ['limit=0', 'limit=5001', 'offset=-1']) {
    expect((await send(`GET /api/aset-gardu?${query}`)).status).toBe(400);
  }
});

test('finds one by id or code', async () => {
  const { body } = await send('GET /api/aset-gardu/by-kode/lwk0001');
  const { id, kodeGardu } = body as Gardu;
  expect(kodeGardu).toBe('LWK0001');
  expect((await send(`GET /api/aset-gardu/${id}`)).body).toEqual(body);
  expect((await send('GET /api/aset-gardu/tidak-ada')).status).toBe(404);
});

test('has the same demo data after a restart, each code and number once', async () => {
  const again = await startServer({ data: 'demo' });
  expect(again.state.gardu).toEqual(server.state.gardu);
  await again.close();
  const gardu = [...server.state.gardu.values()];
  expect(new Set(gardu.map(({ kodeGardu }) => kodeGardu)).size).toBe(2000);
  expect(new Set(gardu.map(({ ssotNumber }) => ssotNumber)).size).toBe(2000);
});
