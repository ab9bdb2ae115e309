/*
 * Checks the dashboard filter from two sides: through the hook, by toggling values and reading
 * which records remain, and through the scan beneath it, with plain numbers as records. The hook
 * tests share four records and one fixed set of dimensions, and compare results as joined ids, so
 * 'abc' states both membership and order. The hook keeps its selection between renders, so the
 * order of toggles and rerenders matters.
 */
import { act, renderHook } from '@testing-library/react-native';

import { dimensiSubUlp, dimensiWaktu, pilihDariPindai, pindaiSaring, type DimensiSaring } from './saring';
import { useSaringDasbor } from './use-saring-dasbor';

const ROWS = [
  { id: 'a', ulp: 'KOTA', sub: 'Utara', tanggal: '2025-03-05' },
  { id: 'b', ulp: ' KOTA', sub: null, tanggal: '2025-03-06' },
  { id: 'c', ulp: 'DESA', sub: ' ', tanggal: '2025-03-05' },
  { id: 'd', ulp: null, sub: 'Utara', tanggal: null },
];
type Row = (typeof ROWS)[number];

const ulp = (row: Row) => row.ulp;
const DIMENSI: DimensiSaring<Row>[] = [
  { key: 'ulp', label: 'ULP', nilai: ulp },
  dimensiSubUlp(ulp, (row) => row.sub),
  dimensiWaktu((row) => row.tanggal),
];
const ids = (rows: readonly Row[]) => rows.map(({ id }) => id).join('');

/**
 * The rows are the hook's props, so `rerender` swaps the list while the selection stays.
 */
function pasang(pilihan: string[][], ekstra?: (row: Row) => boolean) {
  const hook = renderHook((rows: Row[]) => useSaringDasbor(rows, DIMENSI, ekstra), { initialProps: ROWS });
  for (const [key = '', nilai = ''] of pilihan) act(() => hook.result.current.alih(key, nilai));
  return hook;
}

const KOTA = ['ulp', 'KOTA'];
const DESA = ['ulp', 'DESA'];
const RABU = ['waktu', 'hari:2025-03-05'];

// KOTA also finds ' KOTA' because values are compared trimmed. A key that no dimension has, such
// as 'asing', filters nothing.
test.each([
  [[KOTA, DESA], 'abc'],
  [[KOTA, RABU], 'a'],
  [[KOTA, KOTA], 'abcd'],
  [[['ulp', '(Tanpa)']], 'd'],
  [[['subUlp', 'KOTA › (Tanpa)']], 'b'],
  [[['subUlp', '(Tanpa)']], 'bc'],
  [[['asing', 'x']], 'abcd'],
])('toggling %j leaves %s', (pilihan, sisa) => {
  expect(ids(pasang(pilihan).result.current.tersaring)).toBe(sisa);
});

// `subUlp` has no selection, so only `ulp` is really set aside: Wednesday leaves a and c, and the
// extra test takes a. Chips follow the order of the dimensions, not of the taps.
test('a dimension keeps its whole spread, and the extra test narrows all but the base rows', () => {
  const saring = pasang([RABU, KOTA], ({ id }) => id !== 'a').result.current;
  expect([saring.dasar, saring.tersaring].map(ids)).toEqual(['a', '']);
  expect([saring.kecuali('waktu'), saring.kecuali(['ulp', 'subUlp'])].map(ids)).toEqual(['b', 'c']);
  expect(saring.kecuali(['waktu'])).toBe(saring.kecuali('waktu'));
  expect(saring.chip.map(({ teks }) => teks)).toEqual(['ULP: KOTA', 'Waktu: 5 Mar']);
});

// Record b alone keeps KOTA but has neither DESA nor 5 March, so both go and stay gone.
test('a value that no record has any more is dropped for good, but not while the list is empty', () => {
  const { result, rerender } = pasang([KOTA, DESA, RABU]);
  const sebelum = result.current;
  rerender(ROWS);
  expect(result.current).toBe(sebelum);
  rerender([]);
  expect(result.current.jumlah).toBe(3);
  rerender([ROWS[1]!]);
  rerender(ROWS);
  expect(result.current.aktif).toEqual({ ulp: ['KOTA'] });
});

// 31 is the most that fits the mask; 32 and 40 take the path that runs the tests again.
test.each([31, 32, 40])('%i active dimensions are all told apart', (jumlah) => {
  // Record n fails dimension n alone, and the last record fails none.
  const rows = Array.from({ length: jumlah + 1 }, (_, n) => n);
  const dimensi = rows.slice(0, -1).map((n) => ({ key: `${n}`, label: '', cocok: (row: number) => row !== n }));
  const pindai = pindaiSaring(rows, dimensi, Object.fromEntries(dimensi.map(({ key }) => [key, ['ya']])));
  expect(pilihDariPindai(rows, pindai)).toEqual([jumlah]);
  expect(pilihDariPindai(rows, pindai, ['0', `${jumlah - 1}`])).toEqual([0, jumlah - 1, jumlah]);
});
