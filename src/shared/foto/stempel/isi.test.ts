import { barisStempel } from './isi';
import { pecahBaris } from './pecah-baris';
import { watermarkWarning } from './peringatan';

const posisi = { latitude: -3.3167, longitude: 114.5901234 };

test('the time is that of WITA, also across the turn of the year', () => {
  expect(barisStempel({ timestamp: new Date('2025-12-31T16:05:00Z') }).waktu).toBe('1 Jan 2026  00:05 WITA');
});

test.each([
  [{ ...posisi, accuracy: 4.46, address: 'Jl. Melati' }, 'Jl. Melati', '-3.316700, 114.590123  ±4.5 m'],
  [{ ...posisi, accuracy: NaN, address: null }, 'Alamat tidak tersedia', '-3.316700, 114.590123'],
  [{ latitude: null, longitude: null }, '', 'GPS tidak tersedia'],
  [{ latitude: 1, longitude: NaN, address: '' }, '', 'GPS tidak tersedia'],
])('%j is stamped as "%s" and "%s"', (isi, alamat, koordinat) => {
  expect(barisStempel(isi)).toMatchObject({ alamat, koordinat });
});

test.each([
  ['Jl. Melati', ['Jl. Melati']],
  ['Jl. Melati Raya', ['Jl. Melati', 'Raya']],
  ['Jl. Ahmad Yani Kilometer Lima', ['Jl. Ahmad', 'Yani Kilo…']],
  ['Banjarmasinutara', ['Banjarmasi', 'nutara']],
])('"%s" breaks into two lines of ten as %j', (teks, baris) => {
  expect(pecahBaris(teks, { lebar: 10, barisMaks: 2, ukur: (satu) => satu.length })).toEqual(baris);
});

test('the warning names each photo without a stamp once', () => {
  expect(watermarkWarning([])).toBeNull();
  expect(watermarkWarning(['sebelum', 'sesudah', 'sebelum'])).toMatch(/pada foto sebelum, sesudah\. Foto tetap/);
});
