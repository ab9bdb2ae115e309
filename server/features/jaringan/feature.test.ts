import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';

interface Saluran {
  id: string;
  ulp: string;
  indukId: string | null;
  dariPangkalMeter: number;
  sampaiPangkalMeter: number;
  coords: [number, number][];
}

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
});
afterAll(() => server.close());

const read = async (username: string, query: string) =>
  (await (await signIn(server, username))(`GET /api/aset-jaringan/lines?${query}`)).body as { lines: Saluran[] };

test('gives the lines of a user’s units, each beginning where its parent ends', async () => {
  const { lines } = await read('fajar', 'kategori=JTM');
  expect(new Set(lines.map(({ ulp }) => ulp))).toEqual(new Set(['Lawaro Kota']));
  const byId = new Map(lines.map((line) => [line.id, line]));
  expect(byId.size).toBe(lines.length);

  for (const { indukId, dariPangkalMeter, coords } of lines) {
    const parent = indukId === null ? null : byId.get(indukId)!;
    expect(dariPangkalMeter).toBe(parent?.sampaiPangkalMeter ?? 0);
    if (parent) expect(coords[0]).toEqual(parent.coords.at(-1));
  }
});

test('puts the category first and the lines last, and sends only names when asked for little', async () => {
  for (const query of ['kategori=JTM', 'kategori=JTM&ringkas=1']) {
    expect(JSON.stringify(await read('adi', query))).toMatch(/^{"kategori":"JTM",.*]}$/);
  }
  expect((await read('adi', 'kategori=JTM&ringkas=1')).lines[0]).toEqual({
    id: 'ANGGREK|Zona 1|Segmen 1',
    penyulang: 'Anggrek',
    penyulangKey: 'ANGGREK',
    zona: 'Zona 1',
    segmen: 'Segmen 1',
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
  });
});
