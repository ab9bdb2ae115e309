/*
 * Checks tier-2 measurements from the typed text to the stored record and back. The form helpers
 * turn text into numbers, judge whether a form is complete and derive levels, while the rules in
 * `ukur` hold the thresholds, read records and make the labels. The builders below give a complete
 * Thermovision form and its matching record, and each test overrides only the part that it is
 * about.
 */
import {
  alasanUkurBelum,
  bacaAngkaUkur,
  kondisiDariNilai,
  nilaiUkurDari,
  nilaiUkurKosong,
  opsiTitikUkur,
  pengukuranLokal,
  tingkatNilai,
  ukurDariNilai,
  type NilaiUkur,
} from './nilai-ukur';
import {
  alatDari,
  AMBANG_BAWAAN,
  bacaPengukuran,
  hitungTingkat,
  labelTier,
  rapikanAlat,
  ringkasPengukuran,
  teksAmbang,
  tingkatTerburuk,
  type PengukuranTier2,
} from './ukur';

const foto = { uri: 'file:///cache/a.jpg', width: 1, height: 1, source: 'camera' as const };
const FOTO_BARU = { THERMOVISION: [foto], PD: [foto] };

/**
 * 72,5 lies between the default thresholds of 60 and 80, so the automatic level is Waspada unless
 * a test changes the number.
 */
const nilai = (isi: Partial<NilaiUkur> = {}): NilaiUkur => ({
  ...nilaiUkurKosong(['THERMOVISION']),
  titikUkur: 'Isolator',
  suhuTitik: '72,5',
  fotoBaru: FOTO_BARU,
  ...isi,
});

const koreksi = (tingkatManual: 'NORMAL' | 'WASPADA' | '', alasanKoreksi = '') => ({
  ...nilaiUkurKosong().koreksi,
  THERMOVISION: { tingkatManual, alasanKoreksi },
});

const termo = (isi: Partial<PengukuranTier2> = {}) =>
  ({
    alat: 'THERMOVISION',
    titikUkur: 'Isolator',
    suhuTitikC: 72.5,
    tingkatManual: null,
    alasanKoreksi: null,
    tingkatOtomatis: 'WASPADA',
    tingkat: 'WASPADA',
    fotoUrls: [],
    ...isi,
  }) as PengukuranTier2;

// The minus here is the typographic sign, not a hyphen. `Number` alone would accept '+5' and
// '1e3', so these rows pin down a stricter reading.
test.each([
  ['12,5', 12.5],
  [' −3 ', -3],
  ['12.', 12],
  [',5', 0.5],
  ['', null],
  ['1,5,0', null],
  ['1 000', null],
  ['+5', null],
  ['12x', null],
  ['1e3', null],
])('the typed %j reads as %j', (teks, angka) => {
  expect(bacaAngkaUkur(teks)).toBe(angka);
});

test('a threshold belongs to the level that it begins', () => {
  // Both sides of each threshold: 80 is Kritis and 79.9 Waspada, 60 is Waspada and 59.99 Normal.
  // For PD the steps are at 7 and 1.
  const suhu = [80, 79.9, 60, 59.99].map((suhuTitikC) => ({ alat: 'THERMOVISION' as const, suhuTitikC }));
  const db = [7, 1, 0.9, -5].map((nilaiDb) => ({ alat: 'PD' as const, nilaiDb }));
  expect([...suhu, ...db].map((entri) => hitungTingkat(entri, AMBANG_BAWAAN))).toEqual([
    'KRITIS',
    'WASPADA',
    'WASPADA',
    'NORMAL',
    'KRITIS',
    'WASPADA',
    'NORMAL',
    'NORMAL',
  ]);
  expect([tingkatTerburuk([]), tingkatTerburuk(['WASPADA', 'KRITIS', 'WASPADA'])]).toEqual(['NORMAL', 'KRITIS']);
});

// Each row changes one part of the complete form and names the message that this gives. The limits
// themselves are allowed. A reason is needed only when the chosen level differs from the automatic
// one, and 'ab ' fails because its trailing space doesn't count.
test.each<[string, Partial<NilaiUkur>, string | null]>([
  ['complete', {}, null],
  ['without an instrument', { alat: [] }, 'pilih alat ukur'],
  ['with an instrument that was left behind', { alat: ['PD'] }, 'Partial Discharge tidak dipilih untuk patroli ini'],
  ['with an empty other point', { titikUkur: 'Lainnya', titikLain: ' ' }, 'isi titik ukur'],
  ['with only the other number', { suhuTitik: '', nilaiDb: '5' }, 'isi suhu titik'],
  ['at the upper limit', { suhuTitik: '1500' }, null],
  ['above it', { suhuTitik: '1500,1' }, 'Suhu di luar −50…1500 °C'],
  ['at the lower limit', { suhuTitik: '−50' }, null],
  ['below it', { suhuTitik: '−50,5' }, 'Suhu di luar −50…1500 °C'],
  ['corrected to the same level', { koreksi: koreksi('WASPADA') }, null],
  ['corrected without a reason', { koreksi: koreksi('NORMAL', 'ab ') }, 'isi alasan koreksi tingkat Thermovision'],
  ['corrected with one', { koreksi: koreksi('NORMAL', 'abc') }, null],
  ['without a photo', { fotoBaru: nilaiUkurKosong().fotoBaru }, 'tambahkan foto termal (minimal 1)'],
  ['with six', { fotoBaru: { ...FOTO_BARU, THERMOVISION: Array(6).fill(foto) } }, 'foto termal paling banyak 5'],
])('a measurement %s', (_, isi, pesan) => {
  expect(alasanUkurBelum(nilai(isi), ['THERMOVISION'], AMBANG_BAWAAN)).toBe(pesan);
});

test('photos can be optional, but never too many', () => {
  const periksa = (jumlah: number) => {
    const fotoBaru = { ...FOTO_BARU, THERMOVISION: Array<typeof foto>(jumlah).fill(foto) };
    return alasanUkurBelum(nilai({ fotoBaru }), ['THERMOVISION'], AMBANG_BAWAAN, null, { wajibFoto: false });
  };
  expect([periksa(0), periksa(6)]).toEqual([null, 'foto termal paling banyak 5']);
});

test('the server’s level holds until the value changes', () => {
  // The stored level is Kritis although the default thresholds give Waspada for 72.5, so the
  // result shows which of the two was used. At 72,6 the reading no longer matches the record, and
  // the level is calculated anew.
  const tersimpan = [termo({ tingkatOtomatis: 'KRITIS', tingkat: 'KRITIS' })];
  const tingkat = (suhuTitik: string) => tingkatNilai(nilai({ suhuTitik }), AMBANG_BAWAAN, tersimpan)?.terburuk;
  expect([tingkat('72,5'), tingkat('72,6')]).toEqual(['KRITIS', 'WASPADA']);
  // The same level chosen by hand is no correction, and isn't sent.
  expect(ukurDariNilai(nilai({ koreksi: koreksi('WASPADA', 'dingin') }), AMBANG_BAWAAN, tersimpan)).toEqual([
    {
      alat: 'THERMOVISION',
      titikUkur: 'Isolator',
      suhuTitikC: 72.5,
      tingkatManual: 'WASPADA',
      alasanKoreksi: 'dingin',
    },
  ]);
  // Without the stored record the automatic level is Waspada, the same as the chosen one, so both
  // the level and its reason are left out.
  expect(ukurDariNilai(nilai({ koreksi: koreksi('WASPADA', 'dingin') }), AMBANG_BAWAAN)).toEqual([
    { alat: 'THERMOVISION', titikUkur: 'Isolator', suhuTitikC: 72.5 },
  ]);
});

test('a correction decides the condition, and nothing does while a number is missing', () => {
  const kondisi = (isi: Partial<NilaiUkur>) => kondisiDariNilai(nilai(isi), AMBANG_BAWAAN);
  expect(kondisi({})).toBe('TEMUAN');
  expect(kondisi({ koreksi: koreksi('NORMAL', 'pantulan') })).toBe('BAIK');
  // PD is selected but has no number, so the condition stays open even though Thermovision alone
  // would make it a finding.
  expect(kondisi({ alat: ['THERMOVISION', 'PD'] })).toBeNull();
});

test('stored measurements come back out of the form unchanged', () => {
  // The first entry carries a correction, as 61.5 alone would be Waspada. The second has none, so
  // the round trip covers both kinds.
  const tersimpan = pengukuranLokal(
    [
      { alat: 'THERMOVISION', titikUkur: 'FCO', suhuTitikC: 61.5, tingkatManual: 'KRITIS', alasanKoreksi: 'merah' },
      { alat: 'PD', titikUkur: 'FCO', nilaiDb: -2 },
    ],
    AMBANG_BAWAAN,
  );
  expect(ringkasPengukuran(tersimpan)).toBe('FCO: Thermovision 61,5 °C (Kritis); Partial Discharge -2 dBµV (Normal)');
  const kirim = ukurDariNilai(nilaiUkurDari(tersimpan), AMBANG_BAWAAN, tersimpan);
  expect(pengukuranLokal(kirim ?? [], AMBANG_BAWAAN)).toEqual(tersimpan);
});

test('only valid measurements are read', () => {
  // A single record without a list around it is accepted too. Its level is kept as stored, though
  // 5 dBµV would be Waspada by the default thresholds, and it also stands in for the absent
  // automatic level.
  const mentah = { alat: 'PD', nilaiDb: 5, tingkat: 'KRITIS', fotoTermalUrl: '/foto/a' };
  expect(bacaPengukuran(mentah)).toEqual([
    {
      alat: 'PD',
      nilaiDb: 5,
      titikUkur: '',
      tingkat: 'KRITIS',
      tingkatOtomatis: 'KRITIS',
      tingkatManual: null,
      alasanKoreksi: null,
      fotoUrls: ['/foto/a'],
    },
  ]);
  // A level in lower case, a number stored as text and a null are each dropped. With nothing left
  // the answer is null, not an empty list.
  expect(bacaPengukuran([{ ...mentah, tingkat: 'kritis' }, { ...mentah, nilaiDb: '5' }, null])).toBeNull();
});

test('instruments, tiers and points as texts', () => {
  // `alatDari` ignores letter case, while `rapikanAlat` matches exactly and so drops 'pd'.
  expect([alatDari(['pd', 'thermovision', 'PD']), rapikanAlat(['pd'])]).toEqual([['THERMOVISION', 'PD'], []]);
  expect([labelTier(1, ['PD']), labelTier(2), labelTier(2, ['PD', 'X'])]).toEqual([
    'Tier 1 · Visual',
    'Tier 2 · Peralatan',
    'Tier 2 · Partial Discharge, X',
  ]);
  expect(teksAmbang('PD', AMBANG_BAWAAN)).toBe('Waspada ≥ 1 dBµV · Kritis ≥ 7 dBµV');
  // The current point joins the list even if the options lack it, and 'Lainnya' stands once, at
  // the end.
  expect(opsiTitikUkur([' Isolator', 'Isolator', 'lainnya', ''], 'Jumper')).toEqual(['Isolator', 'Jumper', 'Lainnya']);
});
