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
    id: 'ANGGREK|Zona 1|Jl. Merdeka',
    penyulang: 'Anggrek',
    penyulangKey: 'ANGGREK',
    zona: 'Zona 1',
    segmen: 'Jl. Merdeka',
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
  });
});

describe('saving a line', () => {
  const asal = { penyulangKey: 'ANGGREK', zona: 'Zona 1', segmen: 'Jembatan Muara' };

  async function simpan(username: string, beda: object) {
    const { penyulang, statusOperasi, jenisJalur, urutanAwal, tiang } = server.state.jaringan.saluran[2]!;
    const isi = {
      ...asal,
      asal,
      up3Key: 'LAWARO',
      ulpKey: 'LAWARO KOTA',
      penyulang,
      statusOperasi,
      jenisJalur,
      urutanAwal,
      tiang,
    };
    return (await (await signIn(server, username))('PUT /api/aset-jaringan/jtm/segmen', { ...isi, ...beda })).status;
  }

  test.each([
    ['a role that may only read', 'fajar', {}, 403],
    ['another unit', 'eko', { ulpKey: 'TOMPEHA' }, 403],
    ['a new line under a name that has one', 'eko', { asal: null }, 409],
    ['a rename to a name that has one', 'eko', { segmen: 'Jl. Merdeka' }, 409],
    ['a line that is gone', 'eko', { asal: { ...asal, segmen: 'Lama' } }, 404],
    ['no poles', 'eko', { tiang: [] }, 400],
  ])('is refused for %s', async (_, username, beda, status) => {
    expect(await simpan(username, beda)).toBe(status);
  });
});

test('keeps a pole that a line uses, and shows a segment only inside its unit', async () => {
  const eko = await signIn(server, 'eko');
  const { tiangId } = server.state.jaringan.saluran[0]!.tiang[1]!;
  expect((await eko(`DELETE /api/aset-jaringan/jtm/tiang/${tiangId}`)).status).toBe(409);

  const segmen = (penyulang: string) =>
    eko(`GET /api/aset-jaringan/jtm/segmen?penyulangKey=${penyulang}&zona=Zona+1&segmen=Sekolah+Kenari`);
  expect((await segmen('EBONI')).body).toBeNull();
  expect((await segmen('ANGGREK')).body).toMatchObject({
    tanpaKoordinat: 2,
    induk: { segmen: 'Jl. Merdeka' },
    kedalaman: 1,
  });
});

test('a pole that is given a short number can be changed afterwards under the one that is painted on it', async () => {
  const eko = await signIn(server, 'eko');
  const tempat = { up3Key: 'LAWARO', ulpKey: 'LAWARO KOTA', latitude: -0.9, longitude: 122.7, jumlahSirkuit: null };
  const { body } = await eko('POST /api/aset-jaringan/jtm/tiang', { ...tempat, nomorTiang: '99' });
  const { id, nomorTiang } = body as { id: string; nomorTiang: string };
  expect(nomorTiang).toBe('00099');
  expect((await eko(`PATCH /api/aset-tiang/${id}`, { nomorTiang: '00099', jenis: 'BESI' })).status).toBe(200);
});
