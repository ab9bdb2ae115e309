/*
 * Checks what the list shows of a report and the class its load falls into, from a row built for
 * each case. Summary and class are compared side by side because they can differ: a stored total
 * classes a report whose summary says that no current is given. The other tests cover class
 * limits, the fallback code and the thumbnail's address.
 */
import { computeLoadBuckets, fotoPengukuran, kelasBeban, ukuranLaporan, type BarisPengukuran } from './daftar';

const baris = (garduSnapshot: Record<string, unknown> | null, isi: object = {}): BarisPengukuran => ({
  id: 'l1',
  garduSnapshot,
  ...isi,
});
/**
 * The average current is (162 + 137 + 112) / 3 = 137 A, so √3 × 400 V × 137 A gives about 95 kVA,
 * which is 59% of 160. The currents lie 25, 0 and 25 A from that average, 16.7 A in the mean,
 * hence 12%.
 */
const UKURAN = { r: 162, s: 137, t: 112, ff: 400, fn: 225 };

test.each([
  [{ kapasitas: 160 }, UKURAN, 'Daya 160 kVA · Beban Normal 95 kVA (59%) · Vfn Normal · Unbalance 12%', 'normal'],
  [null, { ...UKURAN, fn: 197 }, 'Beban 95 kVA · Vfn Drop · Unbalance 12%', 'kosong'],
  [{ kapasitas: 0 }, { ...UKURAN, fn: 232 }, 'Daya 0.0 kVA · Beban 95 kVA · Vfn Over · Unbalance 12%', 'kosong'],
  [
    { kapasitas: '50', fasa: 2 },
    { r: 150, s: 100, fn: 231 },
    'Daya 50.0 kVA · Beban Super Overload 58 kVA (116%) · Vfn Normal · 1 fasa',
    'super',
  ],
  [
    { kapasitas: 100 },
    { ...UKURAN, fn: 198, kvaTotal: 20 },
    'Daya 100 kVA · Beban Underload 20 kVA (20%) · Vfn Normal · Unbalance 12%',
    'under',
  ],
  [{ kapasitas: 1250 }, { kvaTotal: 1100 }, 'Daya 1.3k kVA · Arus belum diisi', 'over'],
  [{ kapasitas: 1000 }, { r: 0, s: 0, t: 0, ff: 400 }, 'Daya 1.0k kVA · Arus belum diisi', 'kosong'],
  [{ kapasitas: 160 }, { r: 10, s: 10, t: 10 }, 'Daya 160 kVA · Unbalance 0%', 'kosong'],
  [{ kapasitas: 160 }, { __draftId: 'd1', rVal: '12' }, 'Daya 160 kVA', 'kosong'],
  [null, { __draftId: 'd1' }, '—', 'kosong'],
])('at %j, %j reads "%s" and is classed as %s', (gardu, isi, ringkasan, kelas) => {
  expect([ukuranLaporan(baris(gardu, isi)).ringkasan, kelasBeban(baris(gardu, isi))]).toEqual([ringkasan, kelas]);
});

test('a load of exactly 100, 80 or 30 percent falls into the lower class', () => {
  // With a capacity of 100 kVA, each total is also its percentage. The null row has no currents or
  // voltages to fall back on, so it's skipped.
  const rows = [100.1, 100, 80, 30.1, 30, null].map((kvaTotal) => baris({ kapasitas: 100 }, { kvaTotal }));
  const { buckets, ...jumlah } = computeLoadBuckets(rows);
  expect(buckets.map(({ key, count }) => `${key} ${count}`)).toEqual(['super 1', 'over 1', 'normal 2', 'under 1']);
  expect(jumlah).toEqual({ measured: 5, skipped: 1 });
});

test('a row without a code takes that of its snapshot', () => {
  expect(
    [baris({ kodeGardu: ' LWK1 ' }), baris({ kodeGardu: ' ' })].map((row) => ukuranLaporan(row).kodeLabel),
  ).toEqual(['LWK1', '—']);
});

// An empty address counts as no photo.
test.each([
  [{ fotoRUrl: '', fotoTUrl: 'https://cdn/foto/t.jpg' }, /^https:\/\/cdn\/foto\/t\.jpg\?v=[\da-f]{8}&w=200$/],
  [{ fotoRUrl: 'https://lain/r.jpg?a=1' }, /r\.jpg\?a=1&v=[\da-f]{8}$/],
  [{ fotoFnUrl: 'file:///antre/fn.jpg' }, /^file:\/\/\/antre\/fn\.jpg$/],
])('the thumbnail of %j is its first photo, with a version unless it is a file', (foto, alamat) => {
  expect(fotoPengukuran(baris(null, foto), 42)).toMatch(alamat);
});
