import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
});
afterAll(() => server.close());

interface Baris {
  id: string;
  jenis: string;
  latEfektif: number | null;
}

test('the register is read by page and kind, in the caller’s units; a cell stands where its station does', async () => {
  const eko = await signIn(server, 'eko');
  const baca = async (path: string) => (await eko(`GET /api/aset-peralatan${path}`)).body as Record<string, unknown>;
  const { total, perJenis } = (await baca('/ringkasan')) as { total: number; perJenis: unknown[] };
  expect(perJenis.length).toBeGreaterThan(4);
  const semua = (await baca('?limit=200')) as { total: number; peralatan: Baris[] };
  expect([semua.total, semua.peralatan[0]?.jenis]).toEqual([total, 'GI']);

  const { peralatan } = (await baca(`/${semua.peralatan[0]!.id}`)) as { peralatan: Baris & { kubikel: Baris[] } };
  expect(peralatan.kubikel.length).toBeGreaterThan(2);
  expect(peralatan.kubikel.map(({ latEfektif }) => latEfektif)).toEqual(
    peralatan.kubikel.map(() => peralatan.latEfektif),
  );
  const luar = [...server.state.peralatan.values()].find(({ ulp }) => ulp === 'Tompeha')!;
  expect((await eko(`GET /api/aset-peralatan/${luar.id}`)).status).toBe(403);
});
