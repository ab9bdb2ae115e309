import { fireEvent, screen } from '@testing-library/react-native';

import { renderPiece } from '@/testing/render';
import { testUser } from '@/testing/sign-in';

import { layerDimensionsForUser, parseLayerFilters } from './dimensi';
import { alihKaskade, lepasKaskade, opsiKaskade } from './kaskade';
import { LayerFilterModal } from './LayerFilterModal';
import { collectOptions, countActiveFilter, gantiFilter, saringLayer, saringRegister, type LayerFilter } from './model';

const semua = layerDimensionsForUser(testUser({ role: 'ADMIN' }));
const dimensi = (layer: string) => semua[layer]!;
const lolos = (layer: string, item: object, filter: LayerFilter) =>
  saringLayer([item], filter, dimensi(layer)).length === 1;
const opsi = (layer: string, key: string, ...items: object[]) =>
  collectOptions(items, dimensi(layer))[key]!.map(({ value, label, count }) => [value, label, count]);

test.each([
  ['gardu', { kapasitas: 62.5 }, { kapasitas: ['62.5 KVA'] }, true],
  ['gardu', { kapasitas: '62.5' }, { kapasitas: ['62.5 KVA'] }, false],
  ['gardu', { subUlp: ' Sub_Ulp Kota' }, { subUlp: ['KOTA'] }, true],
  ['gardu', { subUlp: 'Sub ULP Kota' }, { subUlp: ['KOTA'] }, false],
  ['gardu', { ulp: 'Kota', zona: 'Z1' }, { ulp: ['KOTA', 'BARAT'], zona: ['Z2'] }, false],
  ['tiang', {}, { pemakaian: ['BELUM DIPAKAI'] }, false],
  ['tiang', { dipakai: false }, { pemakaian: ['BELUM DIPAKAI'] }, true],
  ['jtm', { konduktor: ['AAAC', null] }, { konduktor: ['AAAC'], jenisSaluran: ['SALURAN PANGKAL'] }, true],
  ['jtm', { tanpaKoordinat: 2, urutanAwal: 0 }, { koordinat: ['BELUM LENGKAP'], jenisSaluran: ['PERCABANGAN'] }, true],
  ['temuan', { status: 'ON_PROGRESS' }, { status: ['DELEGASI'] }, true],
  ['temuan', { status: 'CANCELLED' }, { status: ['OPEN'] }, false],
  ['temuan', { items: [{ jenis: ' ', kategori: 'Isolator' }, null] }, { itemTemuan: ['ISOLATOR'] }, true],
  ['work-order', { statusTampil: 'REVISI', jenisLabel: 'ROW' }, { status: ['REVISI'], jenisWo: ['ROW'] }, true],
  ['penyeimbangan-gardu', { status: null }, { status: ['DRAFT'] }, false],
  ['penyeimbangan-gardu', {}, { constructor: ['X'], status: [] }, true],
])('%s %j under %j', (layer, item, filter, hasil) => {
  expect(lolos(layer, item, filter)).toBe(hasil);
});

test.each([
  ['a feeder that is in the register', { penyulang: ['MAWAR', 'LAMA'] }, ['a']],
  ['a feeder that the office has renamed', { penyulang: ['LAMA'] }, ['a', 'b']],
  ['a size that no substation has', { kapasitas: ['50 KVA'] }, []],
])('the register under %s', (_, filter, hasil) => {
  const gardu = [
    { id: 'a', penyulang: 'Mawar', kapasitas: 100 },
    { id: 'b', penyulang: 'Melati', kapasitas: 100 },
  ];
  expect(saringRegister(gardu, filter, dimensi('gardu')).map(({ id }) => id)).toEqual(hasil);
});

test('a value is offered once, as the first item writes it, and a fixed one always', () => {
  expect(opsi('temuan', 'ulp', { ulp: 'Kota' }, { ulp: ' KOTA ' }, { ulp: 'kota' }, { ulp: 7 })).toEqual([
    ['KOTA', 'Kota', 3],
  ]);
  expect(opsi('pemeliharaan-jtmr', 'itemPkr', { items: [{ item: 'A' }, { item: 'a' }, { item: 'B' }] })).toEqual([
    ['A', 'A', 1],
    ['B', 'B', 1],
  ]);
  expect(opsi('tiang', 'pemakaian', {})).toEqual([
    ['DIPAKAI', 'Dipakai saluran', 0],
    ['BELUM DIPAKAI', 'Belum dipakai', 0],
  ]);
  const kapasitas = [250, 62.5, 100].map((satu) => ({ kapasitas: satu }));
  expect(opsi('gardu', 'kapasitas', ...kapasitas).map(([, label]) => label)).toEqual([
    '62.5 kVA',
    '100 kVA',
    '250 kVA',
  ]);
});

test.each([
  [{ role: 'ADMIN' }, ['up3', 'ulp', 'subUlp']],
  [{ role: 'TL_UP3' }, ['ulp', 'subUlp']],
  [{ role: 'TL_ULP', ulp: 'all' }, ['ulp', 'subUlp']],
  [{ role: 'YANTEK', ulp: 'Kota', subUlp: 'Kota 1' }, []],
  [{ role: 'YANTEK', ulp: 'Kota', subUlp: 'ALL' }, ['subUlp']],
] as const)('%j chooses among the units %j', (user, units) => {
  const keys = layerDimensionsForUser(testUser({ ulp: 'Kota', ...user })).gardu!.map(({ key }) => key);
  expect(keys.filter((key) => ['up3', 'ulp', 'subUlp'].includes(key))).toEqual(units);
});

test.each([
  [null, {}],
  ['{rusak', {}],
  ['[]', {}],
  ['{"gardu":{"ulp":[" kota ",7],"zona":[],"x":["1"]},"constructor":{"name":["1"]}}', { gardu: { ulp: ['KOTA'] } }],
])('stored filters %j', (tersimpan, hasil) => {
  expect(parseLayerFilters(tersimpan)).toEqual(hasil);
});

test('an emptied filter leaves no entry', () => {
  const filters = gantiFilter({ jtm: { ulp: ['A'] } }, 'gardu', { ulp: ['B'], zona: [] });
  expect([Object.keys(filters), countActiveFilter(filters.gardu)]).toEqual([['jtm', 'gardu'], 1]);
  expect(gantiFilter(filters, 'gardu', {})).toEqual({ jtm: { ulp: ['A'] } });
});

const items = [
  { penyulang: 'A', zona: 'Z1', status: 'OPEN' },
  { penyulang: 'A', zona: 'Z2', status: 'OPEN' },
  { penyulang: 'B', zona: 'Z3', status: 'CLOSED' },
];
const saringan = { items, dimensions: dimensi('temuan') };

test('choices narrow what stands below them, and drop what is left without an item', () => {
  let filter = alihKaskade(saringan, {}, 'penyulang', 'A');
  filter = alihKaskade(saringan, filter, 'zona', 'Z1');
  expect(opsiKaskade(saringan, filter).zona!.map(({ value }) => value)).toEqual(['Z1', 'Z2']);
  filter = alihKaskade(saringan, filter, 'penyulang', 'B');
  expect(filter).toEqual({ penyulang: ['A', 'B'], zona: ['Z1'] });
  expect(alihKaskade(saringan, filter, 'penyulang', 'A')).toEqual({ penyulang: ['B'] });
  expect(lepasKaskade(saringan, filter, 'zona')).toEqual({ penyulang: ['A', 'B'] });
});

test('the dialog hands its choices over only when they are applied', () => {
  const onApply = jest.fn();
  const lama = { lain: ['X'] };
  renderPiece(<LayerFilterModal title="Temuan" {...saringan} value={lama} onApply={onApply} onClose={() => {}} />);
  const pilih = (nama: string | RegExp) => fireEvent.press(screen.getByRole('checkbox', { name: nama }));
  pilih(/^A/);
  pilih(/^Z2/);
  expect(screen.getByText('3 dimensi menyaring')).toBeTruthy();
  expect(screen.queryByRole('checkbox', { name: /^Z3/ })).toBeNull();
  expect(onApply).not.toHaveBeenCalled();
  fireEvent.press(screen.getByText('Terapkan'));
  expect(onApply).toHaveBeenCalledWith({ ...lama, penyulang: ['A'], zona: ['Z2'] });
  fireEvent.press(screen.getByText('Reset'));
  fireEvent.press(screen.getByText('Terapkan'));
  expect(onApply).toHaveBeenLastCalledWith({});
});
