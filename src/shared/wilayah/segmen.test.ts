import { daftarSegmen, jalurSegmen } from './segmen';

const baris = (segmen: string, lain = {}) => ({
  up3: 'UP3 A',
  ulp: 'ULP Kota',
  penyulang: 'Mawar',
  zona: 'Z1',
  segmen,
  ...lain,
});

test('each complete segment once, as its first row has it', () => {
  const rows = [
    baris(' Seksi 1 ', { penyulang: null }),
    baris('SEKSI 1', { penyulang: '' }),
    baris('SEKSI 1'),
    baris('Seksi 2', { zona: ' ' }),
    baris('Seksi 3', { ulp: undefined }),
    baris(''),
  ];
  expect(daftarSegmen(rows)).toEqual([baris('Seksi 1', { penyulang: '' }), baris('SEKSI 1')]);
});

test.each([
  ['ULP kota', ['A', 'B']],
  [' KOTA', ['A', 'B']],
  ['Pantai', ['C']],
  ['ULP', []],
  [' ', ['A', 'B', 'C']],
  [null, ['A', 'B', 'C']],
])('of the unit %j', (ulp, expected) => {
  const rows = [baris('A'), baris('B', { ulp: 'KOTA' }), baris('C', { ulp: 'ULP  PANTAI' })];
  expect(daftarSegmen(rows, ulp).map(({ segmen }) => segmen)).toEqual(expected);
});

test('in the order of an Indonesian index: by segment, feeder and zone', () => {
  const { compare } = new Intl.Collator('id');
  const nama = 'GH 1|GH-1|GH.1|GH/1|GH(1)|GH_1|GH 10|GH 2|gh 3|Gh 1A|GH|GÉ|GF|1'.split('|');
  const rows = nama.flatMap((segmen) => [
    baris(segmen, { penyulang: 'B' }),
    baris(segmen, { penyulang: 'A', zona: 'Z2' }),
    baris(segmen, { penyulang: 'A', zona: 'Z1' }),
  ]);
  const hasil = daftarSegmen(rows).map(({ segmen, penyulang, zona }) => `${segmen}|${penyulang}${zona}`);
  expect(hasil).toEqual(
    nama.sort(compare).flatMap((segmen) => ['AZ1', 'AZ2', 'BZ1'].map((akhir) => `${segmen}|${akhir}`)),
  );
});

test('the way to a segment leaves out what is unknown', () => {
  expect(jalurSegmen(baris('A'))).toBe('ULP Kota → Mawar → Z1');
  expect(jalurSegmen(baris('A', { penyulang: '' }))).toBe('ULP Kota → Z1');
});
