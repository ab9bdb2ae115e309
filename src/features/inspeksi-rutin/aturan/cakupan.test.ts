/*
 * Pins how patrols turn into coverage and counts, with a fixed today so that ages don't depend on
 * the clock. Visits and segment ids meet through a key of feeder, zone and segment, so several
 * tests vary only letter case and spaces. The later tests check that counts of findings agree
 * between a session, its recap and its open findings.
 */
import { testHasil, testItem, testSesi } from '@/testing/inspeksi-rutin';
import { testLine } from '@/testing/jtm';

import { bacaRingkasan } from '../rekaman-server';
import { kategoriSegmen, kunjunganSesi, ringkasCakupan, ringkasPatroliBulan, ringkasSesi } from './cakupan';
import { rekapItemTemuan } from './rekap-temuan';
import { jalurUntukSegmen, kunciSegmen, pilihanUnik, segmenMasterWilayah, semestaSegmen } from './segmen';
import { jumlahTemuanOpenSesi } from './temuan';
import { bacaPengukuran } from './ukur';

const HARI_INI = '2025-04-30';

test('a segment’s class follows the calendar days since its last patrol', () => {
  // Counted back from 30 April, these are 90, 91, 120 and 121 days, both sides of each limit, and
  // one date two days ahead.
  const tanggal = ['2025-01-30', '2025-01-29', '2024-12-31', '2024-12-30', '2025-05-02'];
  const kunjungan = tanggal.map((tanggalTerakhir, nomor) => ({ saluranId: `s${nomor}`, tanggalTerakhir }));
  // S0 and s0 are one segment that keeps its first spelling, and s5 has no visit.
  const ids = ['S0', 's0', 's1', 's2', 's3', 's4', 's5'];
  // The older visit under S3 must not replace the one of 30 December, so s3 stays at 121 days. The
  // never patrolled segment comes first, then the ages fall.
  expect(kategoriSegmen(ids, [...kunjungan, { saluranId: 'S3', tanggalTerakhir: '2024-01-01' }], HARI_INI)).toEqual([
    { id: 's5', umur: null, kategori: 'BELUM_PERNAH' },
    { id: 's3', umur: 121, kategori: 'TERLAMBAT' },
    { id: 's2', umur: 120, kategori: 'JATUH_TEMPO' },
    { id: 's1', umur: 91, kategori: 'JATUH_TEMPO' },
    { id: 'S0', umur: 90, kategori: 'DALAM_TARGET' },
    { id: 's4', umur: -2, kategori: 'DALAM_TARGET' },
  ]);
  // Seven ids give a total of six, since S0 and s0 count once. The date in the future falls within
  // the target.
  expect(ringkasCakupan(ids, kunjungan, HARI_INI)).toEqual({
    total: 6,
    dalamTarget: 2,
    jatuhTempo: 2,
    terlambat: 1,
    belumPernah: 1,
  });
});

test('a patrol counts before it is sent, a cancelled one, one with instruments and a refused result never', () => {
  const hasil = [testHasil('h1', { penyulang: 'Anggrek', zona: 'Zona 1', segmen: 'Segmen 2' })];
  const sesi = testSesi('s1', { tanggalInspeksi: HARI_INI, hasil });
  const kunjungan = (beda: object, ditolak: string[] = []) =>
    kunjunganSesi([{ ...sesi, ...beda }], { tier: 1, ditolak });
  // The visit's key has its zone in capitals and this id doesn't, yet they match, because ages are
  // looked up without regard to letter case.
  expect(kategoriSegmen(['ANGGREK|Zona 1|Segmen 2'], kunjungan({}), HARI_INI)).toMatchObject([{ umur: 0 }]);
  expect([kunjungan({ status: 'DIBATALKAN' }), kunjungan({ tier: 2 }), kunjungan({}, ['h1'])]).toEqual([[], [], []]);
});

const master = (segmen: string, beda = {}) => ({
  up3: 'UP3 Utara',
  ulp: 'Kota',
  penyulang: 'pny a',
  zona: 'Z1',
  segmen,
  ...beda,
});

test('the universe has each segment once, drawn or not', () => {
  const jalur = [
    testLine('L1', { penyulang: 'Nama', penyulangKey: 'PNY A', zona: 'z1 ', segmen: 'SEG 1' }),
    testLine('L2', { penyulang: 'nama', zona: 'Z1', segmen: 'seg 1' }),
  ];
  // L1 stands for the master's Seg 1 despite the other case and the space after its zone. Only Seg
  // 2, which has no line, gets a key as its id.
  const ids = semestaSegmen(jalur, [master('Seg 1'), master('Seg 2')]).map(({ id }) => id);
  expect(ids).toEqual(['L1', 'PNY A|Z1|Seg 2']);
  expect(jalurUntukSegmen(jalur, { penyulang: ' pny a', zona: 'Z1', segmen: 'Seg 1' })?.id).toBe('L1');
  expect(jalurUntukSegmen(jalur, { penyulang: 'lain', zona: 'Z1', segmen: 'Seg 1' })).toBeNull();
});

// An admin's own area is ignored, a TL_UP3 is held to the UP3 alone, and "all" as ULP opens the
// whole UP3. The prefixes "UP3" and "ULP" may be missing on either side. Row E has no feeder and
// is seen by nobody.
test.each([
  [{ role: 'ADMIN', up3: 'Selatan', ulp: 'X' }, 'A B C D'],
  [{ role: 'TL_UP3', up3: 'utara', ulp: 'X' }, 'A B D'],
  [{ role: 'INSPEKTOR', up3: 'UP3 Utara', ulp: 'all' }, 'A B D'],
  [{ role: 'INSPEKTOR', up3: 'UP3 Utara', ulp: 'ULP Kota' }, 'A D'],
  [{ up3: 'Selatan', ulp: 'Pantai' }, 'C'],
])('%j sees the master segments %s', (akun, expected) => {
  const baris = [
    master('A'),
    master('B', { ulp: 'Pantai' }),
    master('C', { ulp: 'Pantai', up3: 'Selatan' }),
    master('D'),
    master('E', { penyulang: '' }),
  ];
  const segmen = segmenMasterWilayah(baris, akun).map((satu) => satu.segmen);
  expect(segmen.join(' ')).toBe(expected);
});

test('a segment’s name keeps its letter case, its feeder and zone don’t', () => {
  expect(kunciSegmen({ penyulang: ' pny a', zona: 'z1', segmen: ' Seg 1 ' })).toBe('PNY A|Z1|Seg 1');
  expect(pilihanUnik([' Zona 2', 'zona 2', null, 'Zona 1'])).toEqual(['Zona 1', 'Zona 2']);
});

test('findings are counted as the server will make them', () => {
  const temuan = (id: string, kategori: readonly string[], beda = {}) =>
    testHasil(id, { kondisi: 'TEMUAN', items: kategori.map(testItem), ...beda });
  const hasil = [
    temuan('a', ['Vegetasi', ' VEGETASI', 'Tiang']),
    temuan('b', ['Vegetasi'], { segmen: 'SEKSI 1' }),
    temuan('c', ['Tiang'], { temuanDihapus: true }),
    testHasil('d', { items: [testItem('Tiang')] }),
  ];
  // Categories count once per result whatever their case or spaces: a gives 2 and b gives 1.
  // Removed findings (c) and items of a result not marked TEMUAN (d) add nothing.
  expect(ringkasSesi(hasil)).toEqual({ segmen: 2, hasil: 4, temuan: 3 });
});

test('a month’s figures leave out cancelled sessions', () => {
  const baris = (tanggalInspeksi: string, beda = {}) => ({
    id: tanggalInspeksi,
    tanggalInspeksi,
    status: 'SELESAI',
    jumlahHasil: 3,
    jumlahTemuan: 1,
    jumlahSegmen: 2,
    createdBy: 'u1',
    ...beda,
  });
  const rows = [
    baris('2025-04-03'),
    baris('2025-04-04', { createdBy: null, createdByName: 'Budi' }),
    baris('2025-04-05', { status: 'DIBATALKAN' }),
    baris('2025-03-05'),
  ];
  // Segments are summed per session, 2 + 2, not made unique. The second officer has no id and is
  // counted by name.
  expect(ringkasPatroliBulan(bacaRingkasan(rows), '2025-04')).toEqual({
    sesi: 2,
    segmen: 4,
    hasil: 6,
    temuan: 2,
    petugas: 2,
  });
});

test('a measured finding without items is one finding everywhere, also once the server has added its own item', () => {
  const entri = {
    alat: 'THERMOVISION',
    suhuTitikC: 95,
    titikUkur: 'FCO',
    tingkat: 'KRITIS',
    tingkatOtomatis: 'KRITIS',
  };
  const pengukuran = bacaPengukuran([entri, { ...entri, alat: 'PD', nilaiDb: 0, tingkat: 'NORMAL' }]);
  // The server's own item repeats the critical reading, so it must not raise the count to two; the
  // normal PD reading adds none.
  for (const items of [[], [testItem('Thermovision')]]) {
    const hasil = [testHasil('a', { kondisi: 'TEMUAN', items, pengukuran })];
    expect([ringkasSesi(hasil).temuan, rekapItemTemuan(hasil).jumlah, jumlahTemuanOpenSesi(hasil)]).toEqual([1, 1, 1]);
  }
});
