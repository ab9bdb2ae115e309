import { testLine } from '@/testing/jtm';

import {
  formatBentang,
  kmDariMeter,
  formatPanjang,
  kunciDariId,
  kunciSegmenDariLine,
  labelKonduktor,
  waktuAman,
} from './format';
import { hitungGarisPohon, hitungSimpul, pilihLanjutan, ratakanTurunan, susunTurunan } from './pohon';
import { rapikanLines } from './rekaman';
import { bandingAlami } from './urutan';
import { petaWarnaPenyulang, WARNA_TANPA_PENYULANG, warnaPenyulang } from './warna';

test('only a segment’s name may hold the separator, and a key that the server sent is not parsed', () => {
  expect(kunciDariId('P1|Z2|A|B')).toEqual({ penyulangKey: 'P1', zona: 'Z2', segmen: 'A|B' });
  const line = { id: 'P1|Z2|A', zona: null, segmen: 'S' };
  expect(kunciSegmenDariLine({ ...line, penyulangKey: '' })).toEqual({ penyulangKey: '', zona: '', segmen: 'S' });
  expect(kunciSegmenDariLine(line).segmen).toBe('A');
});

test('names are ordered naturally', () => {
  const urut = ['10', 'A', 'A 1', 'A-1', 'A1', 'a2', 'A10', 'A10B', 'AB', 'AÉ'];
  expect([...urut].reverse().sort(bandingAlami)).toEqual(urut);
  expect(bandingAlami('s007', 'S7')).toBe(0);
});

test.each([
  [formatPanjang(999.6), '1.000 m'],
  [formatPanjang(1_234_567), '1.234,57 km'],
  [formatBentang(45), '45,0 m'],
  [formatBentang(1000), '1,00 km'],
  [kmDariMeter(1500, 1), '1,5'],
  [labelKonduktor(' AAAC ', 70.5), 'AAAC 70.5 mm²'],
  [labelKonduktor(null, 0), '0 mm²'],
  [labelKonduktor(' ', null), ''],
  [waktuAman('kemarin'), null],
  [waktuAman(0), null],
])('writes %s', (teks, diharapkan) => expect(teks).toBe(diharapkan));

test('a feeder’s colour follows its rank, however its name is written', () => {
  const peta = petaWarnaPenyulang(['p10', ' P2 ', null, 'P1', '', 'p2']);
  expect([...peta]).toEqual([
    ['P1', '#C85F19'],
    ['P2', '#139A72'],
    ['P10', '#C519C8'],
  ]);
  expect([warnaPenyulang(peta, ' p10'), warnaPenyulang(peta, null)]).toEqual(['#C519C8', WARNA_TANPA_PENYULANG]);
});

test('odd entries of the server’s list are mended or dropped, and stay so in the file', () => {
  const aneh = { id: 17, jenisJalur: 'percabangan', konduktor: ['AAAC', '', 3, null], indukId: 12, coords: {} };
  const lines = rapikanLines([null, { id: null }, aneh, { id: 'b', urutanAwal: 0, indukId: null }]);
  expect(lines).toMatchObject([
    { id: '17', jenisJalur: 'MAINLINE', konduktor: ['AAAC'], indukId: undefined, coords: [], urutanAwal: 1 },
    { id: 'b', urutanAwal: 0, indukId: null },
  ]);
  expect(rapikanLines(JSON.parse(JSON.stringify(lines)))).toEqual(lines);
});

describe('the tree', () => {
  const anak = (id: string, indukId: string, dariPangkalMeter: number, lain = {}) =>
    testLine(id, { indukId, dariPangkalMeter, jenisJalur: 'PERCABANGAN', ...lain });

  test('lists branches with all below them before the run goes on', () => {
    const lines = [
      testLine('R', { sampaiPangkalMeter: 1200 }),
      anak('C', 'R', 1201, { zona: ' z1' }),
      anak('B', 'R', 1200, { jenisJalur: 'MAINLINE', zona: 'Z2' }),
      anak('A', 'R', 400),
      anak('A10', 'A', 500),
      anak('A2', 'A', 500),
    ];
    const baris = ratakanTurunan({ id: 'R', zona: 'Z1' }, susunTurunan('R', lines));
    const garis = hitungGarisPohon([
      { id: 'R', tingkat: 0, lanjutan: true },
      ...baris.map((b) => ({ ...b, id: b.line.id })),
    ]);
    expect(baris.map(({ line, tingkat, zonaBaru }, i) => [line.id, tingkat, zonaBaru, garis[i + 1]])).toEqual([
      ['A', 1, null, { melintas: [0], masuk: { jenis: 'siku', terakhir: false }, keluar: true }],
      ['A2', 2, null, { melintas: [0, 1], masuk: { jenis: 'siku', terakhir: false }, keluar: false }],
      ['A10', 2, null, { melintas: [0], masuk: { jenis: 'siku', terakhir: true }, keluar: false }],
      ['C', 1, null, { melintas: [0], masuk: { jenis: 'siku', terakhir: false }, keluar: false }],
      ['B', 0, 'Z2', { melintas: [], masuk: { jenis: 'lurus', terakhir: true }, keluar: false }],
    ]);
  });

  test('a child continues its parent up to 2 metres from its end', () => {
    expect([102, 102.001].map((dari) => pilihLanjutan(100, [anak('A', 'R', dari)])?.id)).toEqual(['A', undefined]);
  });

  test('has each line once, despite circles and repeated entries', () => {
    expect(
      hitungSimpul(susunTurunan('R', [anak('R', 'B', 0), anak('A', 'R', 0), anak('A', 'R', 0), anak('B', 'A', 0)])),
    ).toBe(2);
  });
});
