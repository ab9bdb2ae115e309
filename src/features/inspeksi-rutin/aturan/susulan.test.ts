/*
 * Pins down the rules for entering a patrol after the day it took place: which dates are allowed,
 * which area an account may file for, where a result's point comes from, and how results are
 * ordered and matched to a target. Each test calls pure functions on small literals, with today's
 * date passed in, so the tests share no state and can run in any order. The last test covers the
 * target helpers of `./tujuan`, whose feeder, zone and segment depend on one another.
 */
import {
  akunTingkatUp3,
  batasSegmenSusulan,
  batasTanggalSusulan,
  cocokTujuan,
  gantiAtauTambahHasil,
  geserTanggal,
  hasilLuarPilihanSusulan,
  jarakFotoJauhDariTiang,
  labelSumberTitik,
  periksaLokasiSusulan,
  periksaTanggalSusulan,
  periksaWilayahHasilSusulan,
  saringSegmenWilayah,
  titikHasilSusulan,
  titikSah,
  urutkanMenurutTujuan,
  wilayahSusulan,
} from './susulan';
import { gantiPenyulang, gantiSegmen, gantiZona, opsiSegmen, sumberTujuanJaringan, TUJUAN_KOSONG } from './tujuan';

// Both ends of the range are allowed: 31 December is exactly 60 days before 1 March 2025, and 30
// December is 61. Months and days need two digits, and a time part is refused.
test.each([
  ['2025-03-01', null],
  ['2024-12-31', null],
  ['2024-12-30', 'Tanggal patroli paling lama 60 hari ke belakang'],
  ['2025-03-02', 'Tanggal patroli tidak boleh di masa depan'],
  ['2025-3-1', 'Tanggal patroli tidak valid'],
  ['2025-03-01T08:00', 'Tanggal patroli tidak valid'],
  ['2025-13-01', 'Tanggal patroli tidak valid'],
  ['', 'Tanggal patroli wajib dipilih'],
])('on 1 March 2025 a patrol of %j: %s', (tanggal, pesan) => {
  expect(periksaTanggalSusulan(tanggal, '2025-03-01')).toBe(pesan);
});

test('days move over leap days, and a text that is no day stays', () => {
  // `min` is the same day that the table above still accepts, so the bounds offered and the check
  // agree.
  expect([geserTanggal('2024-02-28', 1), geserTanggal('besok', 1)]).toEqual(['2024-02-29', 'besok']);
  expect(batasTanggalSusulan('2025-03-01')).toEqual({ min: '2024-12-31', max: '2025-03-01' });
});

const pilih = (ulp: string | null, up3: string | null = null) => ({ up3, ulp });

// Each row holds the account, whether it may choose, its choice and the resulting bounds. A ULP of
// "all" opens the choice, a fixed ULP overrides it (Alfa stays although Gama was picked), and an
// admin isn't bound to the UP3 on the account.
test.each([
  [{ role: 'TL_ULP', up3: 'UP3 Beta', ulp: 'all' }, true, null, { up3: 'Beta', ulp: null }],
  [{ role: 'TL_ULP', up3: 'UP3 Beta', ulp: 'all' }, true, pilih('ULP Gama'), { up3: 'Beta', ulp: 'Gama' }],
  [{ role: 'MANAGER_ULP', up3: 'UP3 Beta', ulp: 'ULP Alfa' }, false, pilih('Gama'), { up3: 'Beta', ulp: 'Alfa' }],
  [{ role: 'admin', up3: 'Beta', ulp: 'Alfa' }, true, null, { up3: null, ulp: null }],
])('%j chooses its ULP: %s', (akun, memilih, pilihan, batas) => {
  expect(akunTingkatUp3(akun)).toBe(memilih);
  expect(batasSegmenSusulan(akun, pilihan)).toEqual(batas);
  // Without a ULP there is no area yet, hence null rather than a half-filled one.
  expect(wilayahSusulan(akun, pilihan)).toEqual(batas.ulp ? batas : null);
});

test('an area keeps its own rows, and those without a UP3 while only that is asked', () => {
  const baris = [
    { up3: 'Beta', ulp: 'Alfa' },
    { up3: 'UP3 beta', ulp: null },
    { up3: null, ulp: 'Gama' },
    { up3: 'Delta', ulp: 'ulp  alfa ' },
  ];
  const nomor = (up3: string | null, ulp: string | null) =>
    saringSegmenWilayah(baris, { up3, ulp }).map((satu) => baris.indexOf(satu));
  // Prefix, letter case and extra spaces don't matter, so "ulp  alfa " matches "ULP Alfa". Asking
  // for BETA keeps the row without a UP3 but drops Delta, and asking for nothing keeps all four.
  expect([nomor(null, 'ULP Alfa'), nomor('BETA', null), nomor(null, null)]).toEqual([
    [0, 3],
    [0, 1, 2],
    [0, 1, 2, 3],
  ]);
});

test('a result outside the session’s ULP is named', () => {
  // The first result has no `ulp` field at all, which passes; an explicit null is reported. The
  // two must not be merged into one case.
  const periksa = (ulp?: string | null) =>
    periksaWilayahHasilSusulan({ ulp: 'ULP Alfa' }, [{ segmen: ' S1 ' }, { segmen: 'S2 ', ulp }]);
  expect(periksa(null)).toBe('Segmen "S2" tidak ber-ULP, bukan ULP Alfa (wilayah sesi). Ubah segmen hasil itu.');
  expect(periksa('ulp Beta')).toBe(
    'Segmen "S2" ada di ULP Beta, bukan ULP Alfa (wilayah sesi). Ubah segmen hasil itu.',
  );
  expect([periksa('alfa'), periksa()]).toEqual([null, null]);
});

test('the target decides which results fit, and which come first', () => {
  const hasil = [
    { penyulang: 'P2', zona: 'Z1', segmen: 'S1', ulpSegmen: 'Alfa' },
    { penyulang: 'p1 ', zona: 'Z1', segmen: 'S1', ulpSegmen: 'Alfa' },
    { penyulang: 'P1', zona: 'Z2', segmen: 'S2', ulpSegmen: 'Beta' },
  ];
  // A segment without its zone isn't compared.
  expect(cocokTujuan(hasil[1]!, { penyulang: 'P1', zona: null, segmen: 'S9' })).toBe(true);
  const tujuan = { penyulang: 'P1', zona: null, segmen: null };
  // Both P1 results come first and keep their order among themselves; letter case and the trailing
  // space of "p1 " are ignored.
  expect(urutkanMenurutTujuan(hasil, (satu) => satu, tujuan).map((satu) => hasil.indexOf(satu))).toEqual([1, 2, 0]);
  // The first result has another feeder and the third another ULP, which makes two that differ,
  // one of them by ULP.
  expect(hasilLuarPilihanSusulan(hasil, { ...tujuan, ulp: 'ULP ALFA' })).toEqual({ beda: 2, bedaUlp: 1 });
});

const dariFoto = { latitude: 1.5, longitude: 2.5, sumber: 'EXIF' as const };

test('a point is the chosen pole’s, else the photo’s or the pin’s', () => {
  const tiang = { latitude: 1, longitude: 2 };
  expect(titikHasilSusulan({ tiang, titik: dariFoto })).toEqual({ ...tiang, sumber: 'TIANG' });
  // A pole at 0, 0 counts as having no position, so the photo's point is used, as the very same
  // object.
  expect(titikHasilSusulan({ tiang: { latitude: 0, longitude: 0 }, titik: dariFoto })).toBe(dariFoto);
  expect(periksaLokasiSusulan({ tiangTersedia: true, tiang: null, titik: dariFoto })).toBe('Tiang wajib');
  expect(periksaLokasiSusulan({ tiangTersedia: false, tiang: null, titik: null })).toBe(
    'Titik lokasi wajib — dari foto atau peta',
  );
  // Points practically at 0, 0, latitudes beyond 90 and numbers given as text are all refused.
  const buruk = [
    { latitude: 0.00005, longitude: 0.00009 },
    { latitude: 91, longitude: 1 },
    { latitude: '1', longitude: 1 },
  ];
  expect([...buruk, { latitude: NaN, longitude: 1 }, null].some((titik) => titikSah(titik))).toBe(false);
  expect(labelSumberTitik({ sumber: 'OCR' })).toBe('Titik dibaca dari watermark foto (yakin rendah) — periksa');
});

test('a photo taken far from the pole is noticed, a pin is not', () => {
  const jarak = (meter: number, sumber: 'EXIF' | 'PETA' = 'EXIF') => {
    // Turns metres into degrees of latitude on a sphere 12,742 km across. Only the latitude moves,
    // so the distance doesn't depend on the longitude.
    const derajat = (meter / (12_742_000 * Math.PI)) * 360;
    return jarakFotoJauhDariTiang({ latitude: 1, longitude: 2 }, { latitude: 1 + derajat, longitude: 2, sumber });
  };
  // At 300 m nothing is reported yet; from 301 m the distance itself is returned.
  expect([jarak(300), jarak(301), jarak(2000, 'PETA')]).toEqual([null, 301, null]);
});

test('a result saved again keeps its place', () => {
  const daftar = [
    { id: 'a', urutan: 0 },
    { id: 'b', urutan: 2 },
  ];
  // The new result asks for place 0 but goes to the end, and the gap between 0 and 2 is closed: b
  // moves to 1, c gets 2.
  const baru = gantiAtauTambahHasil(daftar, { id: 'c', urutan: 0 });
  expect(baru).toEqual([
    { id: 'a', urutan: 0 },
    { id: 'b', urutan: 1 },
    { id: 'c', urutan: 2 },
  ]);
  // An entry whose place doesn't change stays the same object.
  expect(baru[0]).toBe(daftar[0]);
  expect(gantiAtauTambahHasil(baru, { id: 'a', urutan: 9 }).map(({ id }) => id)).toEqual(['a', 'b', 'c']);
});

test('feeder, zone and segment of a target stay consistent', () => {
  // The calls must run from feeder to zone to segment, since each level needs the one above it.
  const tujuan = gantiSegmen(gantiZona(gantiPenyulang({ ...TUJUAN_KOSONG, ulp: 'Kota' }, ' Mawar '), 'Z1'), 'S1');
  expect(tujuan).toEqual({ up3: null, ulp: 'Kota', penyulang: 'Mawar', zona: 'Z1', segmen: 'S1' });
  expect(gantiZona(tujuan, 'Z2').segmen).toBeNull();
  // Without a feeder the zone isn't taken, and so neither is the segment.
  expect(gantiSegmen(gantiZona(TUJUAN_KOSONG, 'Z1'), 'S1')).toEqual(TUJUAN_KOSONG);

  const nama = { penyulang: 'Mawar', zona: 'Z1' };
  const katalog = [
    { ...nama, id: '1', up3: 'Utara', ulp: 'ULP Kota', segmen: 'S1' },
    { ...nama, id: '2', up3: 'Utara', ulp: 'Pantai', segmen: 'S2' },
  ];
  const master = [
    { ...nama, up3: 'Utara', ulp: 'Kota', segmen: 's1' },
    { ...nama, up3: 'Utara', ulp: 'Kota', segmen: 'S3' },
  ];
  // S2 belongs to Pantai and drops out, "S1" and "s1" become one option, and S3 comes from the
  // master data alone.
  const sumber = sumberTujuanJaringan(katalog, master, { up3: 'Utara', ulp: 'Kota' }, { up3: '', ulp: '' });
  expect([opsiSegmen(sumber, ' z1'), opsiSegmen(sumber, null)]).toEqual([['S1', 'S3'], []]);
});
