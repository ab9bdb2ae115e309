import { daftarPekerjaan, dimensiRincian, LABEL_RINCIAN, ringkasPekerjaan, sebaranBarisItem } from './rincian';

const kerja = (item: string, kategoriPkr = 'K') => ({ kategoriPkr, item, tindakan: 'Ganti' });
const ROWS = [
  { id: '1', status: 'CLOSED', items: [kerja('A'), kerja('A'), kerja('B')] },
  { id: '2', status: 'DRAFT', items: [kerja('B', ' ')] },
  { id: '3' },
];

test('a table counts reports, entries and approved reports for each label, most reports first', () => {
  const tabel = (key: 'pkjItem' | 'pkjKategori') =>
    sebaranBarisItem(ROWS, LABEL_RINCIAN[key]).map(({ label, nilai }) => [label, ...nilai]);
  expect(tabel('pkjItem')).toEqual([
    ['B', 2, 2, 1],
    ['A', 1, 2, 1],
  ]);
  expect(tabel('pkjKategori')).toEqual([
    ['K', 1, 3, 1],
    ['(Tanpa label)', 1, 1, 0],
  ]);
});

test('a label keeps the reports that have such an entry', () => {
  const [kategori] = dimensiRincian('Item');
  expect(ROWS.filter((row) => kategori?.cocok?.(row, '(Tanpa label)')).map(({ id }) => id)).toEqual(['2']);
});

test('a row names each piece of work once', () => {
  expect(ROWS.map((row) => ringkasPekerjaan(daftarPekerjaan(row)))).toEqual(['Ganti A +1', 'Ganti B', '']);
});
