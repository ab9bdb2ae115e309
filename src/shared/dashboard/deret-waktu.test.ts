import { fmtBulat, fmtDesimal } from '@/shared/util/angka';
import { describeInZones } from '@/testing/zones';

import {
  granularitas,
  sampaiHariIni,
  skalaAtas,
  susunBatang,
  susunMatriks,
  teksTengah,
  type TitikWaktu,
} from './deret-waktu';
import { batangTerpilih, renggangkan, selTerpilih, tajukBatang, tajukMatriks } from './grafik-waktu';
import { cocokWaktu, labelKolom, teksWaktu, type SatuanWaktu } from './waktu';

const titik = (tanggal: string, nilai = 1, baris?: string | null): TitikWaktu => ({ tanggal, nilai, baris });

describeInZones(() => {
  test.each([
    ['2025-01-31', 'hari', 'hari', 31],
    ['2025-02-01', 'bulan', 'minggu', 5],
    ['2025-07-02', 'bulan', 'minggu', 27],
    ['2025-07-03', 'bulan', 'bulan', 7],
    ['2024-12-31', 'bulan', 'bulan', 0],
    ['besok', 'bulan', 'bulan', 0],
  ])('from New Year to %s, bars go by %s and the heat map by %s', (to, batang, matriks, kolom) => {
    const rentang = { from: '2025-01-01', to };
    expect(granularitas([], rentang)).toBe(batang);
    expect(susunMatriks([], rentang, to)).toMatchObject({ satuan: matriks, kolom: { length: kolom } });
  });

  test('without a range the bars span the points, whose days are taken as written', () => {
    expect(susunBatang([titik('2025-03-01T23:30:00Z', 2), titik('2025-02-27'), titik('')], {}, 'hari')).toEqual([
      { kunci: '2025-02-27', nilai: 1 },
      { kunci: '2025-02-28', nilai: 0 },
      { kunci: '2025-03-01', nilai: 2 },
    ]);
    expect(susunBatang([], {}, 'bulan')).toEqual([]);
  });

  test('a month takes in points before the range, and the months after today can be cut off', () => {
    const batang = susunBatang([titik('2025-01-02', 3)], { from: '2025-01-31', to: '2025-04-01' }, 'bulan');
    expect(batang.map(({ nilai }) => nilai)).toEqual([3, 0, 0, 0]);
    expect(sampaiHariIni(batang, '2025-03-14').at(-1)?.kunci).toBe('2025-03');
  });

  test('a heat map begins with the Monday before its span, but leaves the points of those days out', () => {
    const semua = [
      titik('2025-01-30', 99, 'A'),
      titik('2025-02-02', 2, null),
      titik('2025-02-01', 3, ' ulp a '),
      titik('2025-02-03', 5, 'ULP A'),
      titik('2025-02-09', 3, 'ulp a'),
    ];
    const { kolom, baris, aktif } = susunMatriks(semua, { from: '2025-02-01', to: '2025-03-30' }, '2025-02-09');
    expect([kolom[0], kolom.at(-1), aktif]).toEqual(['2025-01-27', '2025-03-24', 2]);
    expect(baris.map(({ label, total }) => `${label} ${total}`)).toEqual(['ULP A 11', '(Tanpa) 2']);
    expect(baris[0]?.sel.slice(0, 3)).toMatchObject([
      { nilai: 3, tingkat: 2, nanti: false },
      { nilai: 8, tingkat: 4, nanti: false },
      { nilai: 0, tingkat: 0, nanti: true },
    ]);
  });

  test.each([
    ['minggu:2025-03-03@UNIT A', '2025-03-09T23:00:00Z', ' unit a', true],
    ['minggu:2025-03-03@UNIT A', '2025-03-10', 'UNIT A', false],
    ['minggu:2025-03-03@UNIT A', '2025-03-03', 'UNIT B', false],
    ['bulan:2025-03@Total', '2025-03-31', 'UNIT B', true],
    ['hari:2025-03-05@(Tanpa)', '2025-03-05', ' ', true],
    ['hari:2025-03-05', null, null, false],
    ['2025-03', '2025-03-05', null, false],
  ])('%s holds %s of %j: %s', (nilai, tanggal, unit, cocok) => {
    expect(cocokWaktu(nilai, tanggal, unit)).toBe(cocok);
  });
});

test('an axis ends at 1, 2 or 5 times a power of ten', () => {
  expect([0, 0.3, 7, 13, 100, 250].map(skalaAtas)).toEqual([1, 0.5, 10, 20, 100, 500]);
});

test.each([
  [fmtBulat, [1, 2, 5, 50, 5000], ['', '1', '', '25', '2.500']],
  [(km: number) => km.toFixed(2), [0.05, 0.5, 5, 200], ['', '0.25', '2.50', '100.00']],
  [(meter: number) => `${fmtDesimal(meter / 1000, 1)} km`, [500, 5000], ['', '2,5 km']],
])('the middle of an axis says its value, or nothing: %#', (format, atas, teks) => {
  expect(atas.map((satu) => teksTengah(satu, format))).toEqual(teks);
});

test('of two months that would run together, the later one is named', () => {
  expect(renggangkan(['Okt', 'Nov', '', '', '', 'Des', ''], 3).join('|')).toBe('|Nov||||Des|');
  expect(renggangkan(['Okt', '', '', 'Nov'], 3).join('|')).toBe('Okt|||Nov');
});

test.each<[SatuanWaktu, number, string[], string]>([
  ['hari', 31, ['2025-03-01', '2025-03-02', '2025-03-05'], '1||5'],
  ['hari', 9, ['2025-03-01', '2025-03-02', '2025-03-05'], '1|2|'],
  ['minggu', 9, ['2025-01-27', '2025-02-03', '2025-02-10'], 'Jan|Feb|'],
  ['bulan', 24, ['2025-01', '2025-03', '2025-04'], 'Jan||Apr'],
])('columns by %s, %i of them: %j are labelled %s', (satuan, jumlah, kolom, label) => {
  expect(kolom.map((kunci, index) => labelKolom(kunci, satuan, { index, jumlah })).join('|')).toBe(label);
});

test('a chip names the row of a cell, unless it stands for all', () => {
  expect(teksWaktu('minggu:2025-03-03@UNIT A')).toBe('Minggu 3 Mar · UNIT A');
  expect(teksWaktu('bulan:2025-08@Total')).toBe('Agu 2025');
});

test.each([
  [[], '9 pohon · puncak 7 (5 Mar)', '9 pohon · 2 hari aktif'],
  [['bulan:2025-03'], '9 pohon · puncak 7 (5 Mar)', '9 pohon · 2 hari aktif'],
  [['hari:2025-03-05'], '5 Mar: 7 pohon', '2 sel dipilih: 7 pohon'],
  [['hari:2025-03-05@B'], '5 Mar: 7 pohon', 'B · 5 Mar: 3 pohon'],
  [['hari:2025-03-06@A', 'hari:2025-04-01@A'], '2 hari dipilih: 2 pohon', '2 sel dipilih: 2 pohon'],
])('with %j chosen, the bars say "%s" and the heat map "%s"', (saring, diBatang, diMatriks) => {
  const semua = [titik('2025-03-05', 4, 'A'), titik('2025-03-05', 3, 'B'), titik('2025-03-06', 2, 'A')];
  const ukuran = { satuan: 'pohon', format: String };
  const batang = susunBatang(semua, {}, 'hari');
  const matriks = susunMatriks(semua, {}, '2025-03-31');
  expect(tajukBatang({ batang, unit: 'hari' }, batangTerpilih(saring, 'hari'), ukuran)).toBe(diBatang);
  expect(tajukMatriks({ matriks, total: 9 }, selTerpilih(saring, matriks), ukuran)).toBe(diMatriks);
});
