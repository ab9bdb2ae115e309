import {
  bebanPuncakPerGardu,
  hitungBebanBaris,
  kvaDariTegangan,
  puncakGardu,
  type BarisUkur,
  type GarduUkur,
} from './beban';
import {
  computeLoadBucketsPerGardu,
  computeUnbalanceBucketsPerGardu,
  kategoriKalkulasiGardu,
  kategoriKalkulasiPerGardu,
} from './kategori';
import { garduLainSekode, pengukuranMilik } from './pengukuran';

const TIGA = { fasa: 3, kapasitas: 100 };
const RATA = { r: 10, s: 10, t: 10 };

test.each<[string, BarisUkur, GarduUkur, object]>([
  [
    'three phases',
    { r: 100, s: 80, t: 60, ff: 400 },
    TIGA,
    { iAvg: 80, sKva: 55.42562584220407, pctUnbalance: 16.666666667 },
  ],
  [
    'one phase sums, and takes FN first',
    { r: 6, s: 4, ff: 400, fn: 230 },
    { fasa: 1 },
    { iAvg: 10, sKva: 2.3, pctUnbalance: null },
  ],
  ['no phase count is three', { ...RATA, fn: 220 }, { fasa: 0 }, { sKva: 6.6, pctLoad: null }],
  ['a total of 0 holds', { ...RATA, ff: 400, kvaTotal: 0 }, TIGA, { sKva: 0, pctLoad: 0 }],
  [
    'texts count, but not with a comma',
    { r: '12.5', s: '12,5', fn: 0 },
    TIGA,
    { iPeak: 12.5, sKva: null, pctDeviasiFN: null },
  ],
])('load figures: %s', (_, row, gardu, angka) => {
  expect(hitungBebanBaris(row, gardu)).toMatchObject(angka);
});

test('a row without current has no figures, and an unresolved phase count is not three', () => {
  expect(hitungBebanBaris({ r: 0, s: null, fn: 220 }, TIGA)).toBeNull();
  expect(kvaDariTegangan(400, 200, 10, undefined)).toBe(2);
});

test.each<[BarisUkur, string]>([
  [{ ...RATA, kvaTotal: 30, fn: 198 }, 'UNDERLOAD NORMAL NORMAL'],
  [{ r: 115, s: 100, t: 85, kvaTotal: 80, fn: 231 }, 'NORMAL NORMAL NORMAL'],
  [{ r: 130, s: 100, t: 70, kvaTotal: 100, fn: 197 }, 'OVERLOAD DROP WARNING'],
  [{ r: 131, s: 100, t: 69, kvaTotal: 101, fn: 232 }, 'SUPER_OVERLOAD OVER UNBALANCE'],
  [{}, 'BELUM_TERUKUR BELUM_TERUKUR BELUM_TERUKUR'],
])('at the bounds of the scales, %j is %s', (row, kategori) => {
  expect(Object.values(kategoriKalkulasiGardu(hitungBebanBaris(row, TIGA), TIGA)).join(' ')).toBe(kategori);
});

const ukur = (tanggal: string | null, waktu: string | null, r: number) => ({ kodeGardu: ' ab1 ', tanggal, waktu, r });

test.each([
  [
    'the newest night, not an older and higher one',
    [ukur('01', 'Malam', 99), ukur('03', 'malam', 60), ukur('02', 'Siang', 50)],
    '03',
  ],
  ['the day on a tie', [ukur('02', 'Malam', 50), ukur('01', 'Siang', 50)], '01'],
  ['no row without a time beside one with', [ukur('02', null, 99), ukur('01', 'Siang', 5)], '01'],
  ['the highest when none has a time', [ukur('02', null, 5), ukur('01', '', 9)], '01'],
  [
    'no report that was sent back or is a draft',
    [
      { ...ukur('03', 'Malam', 410), status: 'REJECT' },
      { ...ukur('02', 'Malam', 99), status: 'DRAFT' },
      { ...ukur('01', 'Siang', 60), status: 'CLOSED' },
      { ...ukur('00', 'Malam', 61), status: 'REVISION' },
    ],
    '00',
  ],
  ['a dated row before an undated one', [ukur(null, 'Siang', 99), ukur('01', 'Siang', 5)], '01'],
])('the peak is %s', (_, rows, tanggal) => {
  expect(bebanPuncakPerGardu(rows, [{ kodeGardu: 'AB1' }]).get('AB1')?.tanggal).toBe(tanggal);
});

test('a report belongs to the substation that it names, also after the code of that was corrected', () => {
  const [lama, baru] = [
    { id: 'g1', kodeGardu: 'AB1' },
    { id: 'g2', kodeGardu: 'AB2' },
  ];
  const rows = [
    { ...ukur('01', 'Malam', 10), asetGarduId: 'g2' },
    { ...ukur('02', 'Malam', 20), asetGarduId: 'sudah dihapus' },
  ];
  const puncak = bebanPuncakPerGardu(rows, [lama, baru]);
  expect([lama, baru].map((gardu) => puncakGardu(puncak, gardu)?.iPeak)).toEqual([20, 10]);
  const laporan = rows.map((row, id) => ({ ...row, id: String(id), idLaporan: '', status: 'CLOSED' }));
  const milik = (gardu: GarduUkur, lainnya?: GarduUkur[]) =>
    pengukuranMilik(gardu, laporan, lainnya).map(({ iPeak }) => iPeak);
  expect(garduLainSekode(lama, laporan)).toEqual(['g2', 'sudah dihapus']);
  expect([milik(lama, [{ id: 'g2' }]), milik(baru)]).toEqual([[20], [10]]);
});

test('two units may have a substation of the same code, each with its own load', () => {
  const gardu = ['kota', 'desa', 'belum diukur'].map((id) => ({ id, kodeGardu: 'GT1' }));
  const rows = ['kota', 'desa'].map((asetGarduId, ke) => ({ ...ukur(`0${ke}`, 'Malam', 10 + ke), asetGarduId }));
  const puncak = bebanPuncakPerGardu(rows, gardu);
  expect(gardu.map((satu) => puncakGardu(puncak, satu)?.iPeak)).toEqual([10, 11, undefined]);
});

test('every substation is counted once: in a bucket, as skipped or as single-phase', () => {
  const gardu = [
    { kodeGardu: 'a', ...TIGA },
    { kodeGardu: 'B', fasa: 1, kapasitas: 25 },
    { kodeGardu: 'C' },
    { kodeGardu: '' },
  ];
  const rows = ['A', 'B', ''].map((kodeGardu) => ({ kodeGardu, ...RATA, kvaTotal: 26 }));
  const puncak = bebanPuncakPerGardu(rows, gardu);
  const beban = computeLoadBucketsPerGardu(puncak, gardu);
  expect([beban.buckets.map(({ count }) => count), beban.measured, beban.skipped]).toEqual([[1, 0, 0, 1], 2, 2]);
  expect(computeUnbalanceBucketsPerGardu(puncak, gardu)).toMatchObject({ measured: 1, skipped: 2, satuFasa: 1 });
  const kategori = kategoriKalkulasiPerGardu(rows, gardu);
  expect([...kategori].map(([kode, { unbalance }]) => `${kode} ${unbalance}`)).toEqual([
    'A NORMAL',
    'B SATU_FASA',
    'C BELUM_TERUKUR',
  ]);
});
