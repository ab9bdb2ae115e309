import { startServer } from '../../index';
import { signIn } from '../../testing/client';

const LISTS = {
  'master-penyulang': 'penyulang',
  'master-unit': 'unit',
  'master-jenis-pohon': 'jenisPohon',
  'master-pekerjaan-jtm': 'pekerjaan',
  'master-pekerjaan-gardu': 'pekerjaan',
  'master-material': 'material',
  'master-temuan': 'temuan',
  'master-formula-gardu': 'formulas',
  'master-dropdown': 'dropdown',
};

test.each(['demo', 'kosong'] as const)('gives every master list with data "%s"', async (data) => {
  const server = await startServer({ data });
  const send = await signIn(server, 'fajar');
  for (const [path, name] of Object.entries(LISTS)) {
    const body = (await send(`GET /api/${path}`)).body as Record<string, { id: string }[]>;
    const rows = body[name]!;
    expect([path, body.total, rows.length > 0]).toEqual([path, rows.length, data === 'demo']);
    expect(new Set(rows.map(({ id }) => id)).size).toBe(rows.length);
  }
  await server.close();
});

test('narrows lists by text, name and activity', async () => {
  const server = await startServer({ data: 'demo' });
  const send = await signIn(server, 'fajar');
  server.state.master.material.find(({ item }) => item === 'Trafo 50 kVA')!.aktif = false;

  expect((await send('GET /api/master-material?search=trafo%2050')).body).toMatchObject({ total: 0 });
  expect((await send('GET /api/master-material?search=trafo%2050&all=1')).body).toMatchObject({ total: 1 });
  expect((await send('GET /api/master-dropdown?nama=pemilik_material')).body).toMatchObject({
    dropdown: [{ values: ['JMK', 'NON JMK'] }],
  });
  await server.close();
});
