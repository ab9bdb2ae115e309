import { susunBatangKategori } from './batang-kategori';
import { kelompokkan, sebaranWilayah, statistikHarian } from './kelompok';

const ROWS = [
  { ulp: 'Desa', sub: null, pohon: null, tanggal: '2025-03-03' },
  { ulp: 'Kota ', sub: 'Utara', pohon: 4, tanggal: '2025-03-02T08:00' },
  { ulp: ' ', sub: null, pohon: 0, tanggal: null },
  { ulp: 'Kota', sub: '', pohon: 1, tanggal: '2025-03-01' },
  { ulp: null, sub: null, pohon: null, tanggal: '' },
  { ulp: 'KOTA', sub: null, pohon: 3, tanggal: '2025-03-01' },
];
type Row = (typeof ROWS)[number];
const OPSI = { ulp: (row: Row) => row.ulp, subUlp: (row: Row) => row.sub, nilai: [(row: Row) => row.pohon] };

test('groups are ordered by their first sum, then by their size, and know whether anybody had a value', () => {
  expect(kelompokkan(ROWS, OPSI.ulp, OPSI.nilai)).toEqual([
    { label: 'Kota', jumlah: 2, nilai: [5], terisi: [true] },
    { label: 'KOTA', jumlah: 1, nilai: [3], terisi: [true] },
    { label: '(Tanpa)', jumlah: 2, nilai: [0], terisi: [true] },
    { label: 'Desa', jumlah: 1, nilai: [0], terisi: [false] },
  ]);
});

test('sub-ULPs are listed only where one has a name', () => {
  const perUlp = sebaranWilayah(ROWS, { ...OPSI, tingkatUp3: true });
  expect(perUlp?.baris.map(({ anak }) => anak?.map(({ label }) => label).join())).toEqual([
    'Utara,(Tanpa)',
    undefined,
    undefined,
    undefined,
  ]);
  expect(sebaranWilayah(ROWS, { ...OPSI, tingkatUp3: false })).toMatchObject({ key: 'subUlp', baris: { length: 2 } });
  expect(sebaranWilayah(ROWS.slice(2), { ...OPSI, tingkatUp3: false })).toBeNull();
});

test('of two equal days the first one met is the peak, and rows without a day are left out', () => {
  const statistik = (rows: Row[]) =>
    statistikHarian(
      rows,
      (row) => row.tanggal,
      (row) => row.pohon ?? 0,
    );
  expect(statistik(ROWS)).toEqual({ hari: 3, rataPerHari: 8 / 3, tertinggi: { tanggal: '2025-03-02', nilai: 4 } });
  expect(statistik([])).toEqual({ hari: 0, rataPerHari: 0, tertinggi: null });
});

test.each([
  [{}, 'besar, 160 kVA, P 2, P 10, 2,5 kVA', 0],
  [{ batas: 2, aktif: ['P 10', 'nol'] }, 'besar, 160 kVA, P 10', 2],
  [{ batas: 4, urut: 'angka' as const }, 'P 2, P 10, 160 kVA, besar', 1],
  [{ urut: 'angka' as const }, 'P 2, 2,5 kVA, P 10, 160 kVA, besar', 0],
])('category bars with %j are %s', (opsi, urutan, sisa) => {
  const data = Object.entries({ 'P 10': 3, nol: 0, '2,5 kVA': 1, besar: 9, 'P 2': 3, '160 kVA': 5 });
  const hasil = susunBatangKategori(
    data.map(([kunci, nilai]) => ({ kunci, nilai })),
    opsi,
  );
  expect([hasil.batang.map(({ kunci }) => kunci).join(', '), hasil.sisa]).toEqual([urutan, sisa]);
});
