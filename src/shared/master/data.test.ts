import { waitFor } from '@testing-library/react-native';

import { testQueryClient } from '@/testing/query-client';
import { deliver, emptyReplica, read, show } from '@/testing/replika';
import { withStandIn } from '@/testing/stand-in';

import { masterApi } from './api';
import * as master from './data';
import { useMasterDropdownOptions, useMasterDropdownOptionsPS } from './dropdown';
import { masterPenyulang } from './rekaman';

const standIn = withStandIn({ data: 'demo', shared: true });

beforeEach(async () => {
  standIn.signIn();
  await emptyReplica();
});

const asked = () => standIn.server.ledger.received.map(({ path, query }) => path.replace('/api/master-', '') + query);

test('rows become records, whatever the service filled in', async () => {
  await deliver('master_penyulang', [{ up3: 'Lawaro', up3_key: 'LAWARO', segmen: 'S1' }]);
  await deliver('master_unit', [{ up3: 'Lawaro', sub_ulp: 'Pasar', aktif: 0 }]);
  await deliver('master_jenis_pohon', [{ nama: 'Jati' }, { aktif: 1 }]);
  await deliver('master_temuan', [
    { kategori: 'A', data: '{"a":1}' },
    { kategori: 'B', aktif: 1, data: 'rusak' },
    { aktif: 0 },
  ]);
  await deliver('master_formula_gardu', [
    { urutan: 0, kode: 'B', threshold_green: '60' },
    { kode: 'A' },
    { active: 0 },
  ]);
  await deliver('master_eviden_gardu', [{ nama: 'Panel', urutan: 2, is_active: 1 }, { urutan: 1 }, { is_active: 1 }]);

  expect(masterPenyulang({ segmen: 12 })).toMatchObject({ id: '', up3: null, segmen: '12' });
  const kosong = { id: '1', up3: null, ulp: null };
  const penyulang = { ...kosong, up3: 'Lawaro', up3Key: 'LAWARO', ulpKey: null, segmen: 'S1' };
  expect((await read(master.useMasterPenyulangPS)).data).toEqual({
    total: 1,
    penyulang: [{ ...penyulang, penyulang: null, zona: null }],
  });
  expect((await read(master.useMasterUnitPS)).data.unit).toEqual([{ ...kosong, up3: 'Lawaro', subUlp: 'Pasar' }]);
  expect((await read(master.useMasterJenisPohonPS)).data.jenisPohon).toEqual([
    { id: '2', nama: '', aktif: true },
    { id: '1', nama: 'Jati', aktif: false },
  ]);
  expect((await read(master.useMasterTemuanPS)).data).toMatchObject({
    total: 2,
    temuan: [
      { kategori: 'A', aktif: true, data: { a: 1 } },
      { kategori: 'B', aktif: true, data: {} },
    ],
  });
  expect((await read(master.useMasterFormulaGarduPS)).data).toMatchObject({
    formulas: [
      { kode: 'A', nama: '', kategori: 'PENGUKURAN', fasa: 'all', thresholdGreen: null, urutan: 0, active: true },
      { kode: 'B', thresholdGreen: 60 },
    ],
  });
  expect(await read(master.useMasterEvidenGarduListPS)).toEqual({
    data: [
      { id: '3', nama: '', urutan: 0, isActive: true },
      { id: '1', nama: 'Panel', urutan: 2, isActive: true },
    ],
    isLoading: false,
  });
});

test.each([
  ['penyulang', master.useMasterPenyulang, false],
  ['unit', master.useMasterUnit, false],
  ['jenis-pohon', master.useMasterJenisPohon, false],
  ['pekerjaan-jtm', master.useMasterPekerjaanJtm, true],
  ['pekerjaan-gardu', master.useMasterPekerjaanGardu, true],
  ['material', master.useMasterMaterial, true],
  ['formula-gardu', master.useMasterFormulaGardu, true],
  ['temuan', master.useMasterTemuan, true],
])('without %s in the replica', async (path, useMaster, fromServer) => {
  const { result, drawn } = await show<{ data?: object; isLoading: boolean }>(useMaster);
  expect(drawn[0]!.isLoading).toBe(true);
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  const list = Object.values(result.current.data ?? {}).find(Array.isArray) as unknown[];
  expect([asked(), list.length > 0]).toEqual([fromServer ? [path] : [], fromServer]);
});

test('a catalogue that reaches the replica takes over from the server, whose answer no longer redraws', async () => {
  const { result, drawn } = await show(master.useMasterMaterial);
  await deliver('master_material', [{ item: 'Klem' }]);
  expect(result.current.data?.material).toMatchObject([{ item: 'Klem' }]);
  const drawings = drawn.length;
  await waitFor(() => expect(testQueryClient.getQueryData(['master', 'material'])).toMatchObject({ total: 34 }));
  expect(drawn).toHaveLength(drawings);

  expect((await read(master.useMasterMaterial)).data?.total).toBe(1);
  expect(asked()).toEqual(['material']);
});

test('a catalogue is asked of the server before the replica has answered', async () => {
  await deliver('master_material', [{ item: 'Klem' }]);
  expect((await read(master.useMasterMaterial)).data?.total).toBe(1);
  await waitFor(() => expect(asked()).toEqual(['material']));
});

test('findings and formulas in the replica never go to the server; while it is read, the last findings show', async () => {
  await deliver('master_temuan', [{ kategori: 'Trafo' }]);
  await deliver('master_formula_gardu', [{ kode: 'A' }]);
  const { temuan } = (await read(master.useMasterTemuan)).data!;
  await read(master.useMasterFormulaGardu);
  await deliver('master_temuan', [{ kategori: 'Trafo' }, { kategori: 'Kabel' }]);

  const { drawn, result } = await show(master.useMasterTemuan);
  expect(drawn[0]).toMatchObject({ isLoading: false, data: { temuan } });
  expect(asked()).toEqual([]);

  await emptyReplica();
  await waitFor(() => expect(result.current.data?.temuan?.length).toBeGreaterThan(1));
  expect(asked()).toEqual(['temuan']);
});

test.each([
  ['a list without its total', { status: 200, body: { material: [] } }, master.useMasterMaterial],
  ['a page instead of an answer', 'html', master.useMasterFormulaGardu],
] as const)('%s counts as a failed read', async (_what, how, useMaster) => {
  standIn.server.fail({ path: '/api', how });
  const { result } = await show<{ data?: object; error: Error | null }>(useMaster);
  await waitFor(() => expect(result.current.error).toBeInstanceOf(Error));
  expect(result.current).toMatchObject({ data: undefined, isLoading: false });
});

test('the server’s lists can be searched', async () => {
  expect((await masterApi.listPenyulang({ search: 'a' })).total).toBeGreaterThan(0);
  expect((await masterApi.listUnit()).unit.length).toBeGreaterThan(0);
  expect((await masterApi.listJenisPohon('jati')).jenisPohon).toMatchObject([{ nama: 'Jati' }]);
  await masterApi.listMaterial({ search: '', all: true });
  expect(asked()).toEqual(['penyulangsearch=a', 'unit', 'jenis-pohonsearch=jati', 'materialall=1']);
});

describe('a named list', () => {
  const nama = 'pemilik_material';
  const campuran = [
    { label: 'A', value: 'x' },
    'B',
    { value: 'C' },
    { nama: 'D' },
    { label: '', value: 'x' },
    5,
    null,
    '',
  ];

  test.each([
    ['its values', { values: '["A",2,"B",null,""]', data: '["x"]' }, ['A', 'B', '']],
    ['its data where it has no values', { data: '["A"]' }, ['A']],
    ['nothing of an empty text', { values: '', data: '["A"]' }, []],
    ['nothing of a record', { values: '{"a":"A"}' }, []],
    ['nothing of what is no JSON', { values: 'A, B' }, []],
  ])('gives %s', async (_what, row, options) => {
    await deliver('master_dropdown', [{ nama, ...row }]);
    expect((await read(() => useMasterDropdownOptionsPS(nama))).data).toEqual({ nama, options });
  });

  test('comes from the server where the replica has no texts', async () => {
    Object.assign(
      standIn.server.state.master.dropdown.find((satu) => satu.nama === nama)!,
      { values: campuran },
    );
    await deliver('master_dropdown', [{ nama, values: '[{"label":"A"}]' }]);
    const { result, drawn } = await show(() => useMasterDropdownOptions(nama));
    await waitFor(() => expect(result.current.isLoading).toBe(false));
    expect(drawn.filter(({ isLoading }) => !isLoading)).toHaveLength(1);
    expect(result.current).toMatchObject({ options: ['A', 'B', 'C', 'D'], data: { options: [] } });
    expect(asked()).toEqual([`dropdownnama=${nama}`]);

    await deliver('master_dropdown', [{ nama, values: '["E"]' }]);
    expect(result.current.options).toEqual(['E']);
  });

  test('without a name is empty, and nobody is asked', async () => {
    expect(await read(() => useMasterDropdownOptions(''))).toMatchObject({ options: [], isLoading: false });
    expect(asked()).toEqual([]);
  });
});
