import { alasanRentang, bacaanDari, bacaNilai, fmtUkur, nilaiKosong, type BacaanUkur, type Fase } from './fase';
import {
  alasanJurusanBelumLengkap,
  alasanSatuJurusan,
  analisaPerJurusan,
  hitungTotalJurusan,
  teksPenyebab,
  urutkanJurusan,
} from './jurusan';

const LENGKAP: BacaanUkur = { r: 10, s: 20, t: 30, n: 4, ff: 400, fn: 230 };
const cek = (beda: Partial<BacaanUkur> = {}, tanpaFoto: Fase[] = []) => ({
  nilai: { ...LENGKAP, ...beda },
  adaFoto: (fase: Fase) => !tanpaFoto.includes(fase),
});

test.each([
  [' 7 ', 7],
  ['12,5', 12.5],
  ['1.234,5', NaN],
  ['23,,5', NaN],
  ['-3', -3],
  ['1e3', 1000],
  [',', NaN],
  ['Infinity', NaN],
  ['  ', null],
])('a typed %j reads as %s', (teks, angka) => {
  expect(bacaNilai({ ...nilaiKosong, r: teks }).r).toBe(angka);
});

test.each([
  [null, 1, '—'],
  [1250, 1, '1250'],
  [12.25, 1, '12.3'],
  [12.04, 1, '12.0'],
  [218.5, 0, '219'],
])('the reading %s with %d decimals shows as %s', (nilai, desimal, teks) => {
  expect(fmtUkur(nilai, desimal)).toBe(teks);
});

test.each<[Fase, number[], number[]]>([
  ['ff', [300, 450], [299.9, 450.1]],
  ['fn', [100, 288], [99.9, 288.5]],
])('%s may be %j, but not %j', (fase, sah, tidak) => {
  expect(sah.map((volt) => alasanRentang(fase, volt))).toEqual([null, null]);
  expect(tidak.map((volt) => alasanRentang(fase, volt))).not.toContain(null);
});

test.each<[boolean, Partial<BacaanUkur>, Fase[], string | null]>([
  [false, { r: -1, s: null }, [], 'arus Fasa R tidak boleh negatif'],
  [false, { s: null, ff: null }, ['r'], 'arus Fasa S wajib diisi'],
  [false, { r: 0, n: null }, [], null],
  [false, { n: null }, ['n'], 'foto Netral (N) wajib diisi'],
  [false, { n: -0.5 }, [], 'arus Netral (N) tidak boleh negatif'],
  [false, { ff: null }, [], 'tegangan FF wajib diisi'],
  [false, { ff: 299.5 }, ['r'], 'tegangan FF harus antara 300–450 V (input: 299.5 V)'],
  [false, { fn: 288.5 }, [], 'tegangan FN harus antara 100–288 V (input: 288.5 V)'],
  [true, { s: null, t: null, ff: null }, ['s', 't', 'ff'], null],
  [true, { n: null }, [], 'arus Netral (N) wajib diisi'],
  [true, { ff: 220 }, [], null],
  [false, { n: NaN }, [], 'arus Netral (N) harus angka'],
  [true, { fn: null }, [], 'tegangan FN wajib diisi'],
])('single-phase %s, with %j and no photo of %j: %s', (satuFasa, beda, tanpaFoto, pesan) => {
  expect(alasanSatuJurusan(cek(beda, tanpaFoto), satuFasa, 'J: ')).toBe(pesan && `J: ${pesan}`);
});

test.each([
  [[cek({ r: null })], 'Mode per jurusan butuh minimal 2 jurusan'],
  [Array.from({ length: 20 }, () => cek()), null],
  [Array.from({ length: 21 }, () => cek()), 'Maksimal 20 jurusan'],
  [[cek(), cek({}, ['fn']), cek({ r: null })], 'Jurusan 2: foto Fasa-Netral (FN) wajib diisi'],
])('a list is checked by its length, then direction by direction (case %#)', (daftar, pesan) => {
  expect(alasanJurusanBelumLengkap(daftar, false)).toBe(pesan);
});

test('the total sums the currents, takes the lowest voltages, and adds the power of each direction at its own voltage', () => {
  const kedua = { r: 30, s: 30, t: 30, n: null, ff: 380, fn: 0 };
  const { kvaTotal, ...bacaan } = hitungTotalJurusan([LENGKAP, kedua], 3);
  expect(bacaan).toEqual({ r: 40, s: 50, t: 60, n: 4, ff: 380, fn: 230 });
  expect(kvaTotal).toBeCloseTo(13.8564 + 19.7454, 3);
  expect(hitungTotalJurusan([{}, {}], 3)).toEqual({ ...bacaanDari({}), kvaTotal: null });
});

test('currents with decimals add up to the figure that a person gets', () => {
  expect(hitungTotalJurusan([{ r: 10.1 }, { r: 20.2 }], 3).r).toBe(30.3);
});

test.each([
  [null, LENGKAP, 13.856],
  [0, LENGKAP, 13.856],
  [3, { ...LENGKAP, ff: null }, 13.8],
  [3, { r: 30, ff: 400 }, 6.928],
  [1, { r: 10, fn: 220 }, 2.2],
  [2, { r: 10, s: 5, ff: 400, fn: 220 }, 3.3],
  [1, { r: 10, ff: 400 }, 4],
])('with %s phases, %j is %d kVA', (fasa, baris, kva) => {
  expect(hitungTotalJurusan([baris], fasa).kvaTotal).toBeCloseTo(kva, 3);
});

const analisa = (fasa: number, ...arus: (number | null)[][]) =>
  analisaPerJurusan(
    arus.map(([r, s, t], posisi) => ({ nomor: posisi + 1, r, s, t })),
    fasa,
  );

test.each([
  [[30, 10, 20], 33.33, 'unbalance', { fasaTertinggi: 'r', fasaTerendah: 's', alihA: 10 }],
  [[10, 10, null], 66.67, 'unbalance', { fasaTertinggi: 's', fasaTerendah: 't', alihA: 5 }],
  [[130, 85, 85], 20, 'warning', { fasaTertinggi: 'r', fasaTerendah: 's', alihA: 22.5 }],
  [[115, 100, 85], 10, 'normal', { fasaTertinggi: 'r', fasaTerendah: 't', alihA: 15 }],
  [[5.2, 3.4, 3.4], 20, 'warning', { fasaTertinggi: 'r', fasaTerendah: 's' }],
  [[10, 10, 10], 0, 'normal', null],
  [[12.3, 12.3, 12.3], 0, 'normal', null],
])('currents of %j are %d percent unbalanced', (arus, pct, kategori, alih) => {
  expect(analisa(3, arus).baris[0]).toMatchObject({ pctUnbalance: expect.closeTo(pct) as number, kategori, alih });
});

test.each([
  [
    analisa(3, [115, 100, 85], [30, 10, 20], [10, 20, 30]),
    '• Jurusan 2 paling tidak seimbang (33.3%). Alihkan ± 10.0 A beban dari Fasa R ke Fasa S di jurusan ini.',
  ],
  [analisa(3, [115, 100, 85], []), '• Semua jurusan seimbang (≤ 10%). Tidak perlu perbaikan.'],
  [analisa(3, [], [0, 0, 0]), '• Isi arus R/S/T tiap jurusan untuk analisa.'],
])('the cause is the first of the worst directions, and never a balanced one (case %#)', (hasil, teks) => {
  expect(teksPenyebab(hasil)).toBe(teks);
});

test('with fewer than three phases no unbalance is judged', () => {
  expect(analisa(2, [30, 10])).toMatchObject({ baris: [{ pctUnbalance: null, alih: null }], penyebab: null });
});

test('stored directions are put in the order of their numbers', () => {
  const urut = urutkanJurusan([{ id: 'a', nomor: 3 }, { id: 'b', nomor: 2 }, { id: 'c' }, { id: 'd', nomor: 2 }]);
  expect(urut.map(({ id, nomor }) => `${id}${nomor}`)).toEqual(['c1', 'b2', 'd2', 'a3']);
});
