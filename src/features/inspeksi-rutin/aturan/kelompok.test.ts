/*
 * Checks how patrol results and sessions are grouped, titled and paged for lists. The expected
 * values are short texts or counts that stand for whole rows, so a wrong order or a misplaced
 * border shows up directly.
 */
import { testHasil } from '@/testing/inspeksi-rutin';

import {
  halamanPerHari,
  barisDaftarHasil,
  judulKelompokRiwayat,
  kelompokkanPerSegmen,
  kelompokPerTanggal,
  relatifTanggal,
  rentangJamSesi,
} from './kelompok';

test('results stand under their segment, in the order of their photos', () => {
  const hasil = [
    testHasil('c', { diambilAt: '2025-04-10T03:00:00Z', kondisi: 'TEMUAN' }),
    testHasil('b', { diambilAt: '2025-04-10T02:00:00Z', segmen: 'Seksi 2' }),
    testHasil('a', { diambilAt: '2025-04-10T01:00:00Z' }),
  ];
  // '^' marks a row with `pertama`, '$' one with `terakhir`.
  const baris = (terbaruDulu: boolean) =>
    barisDaftarHasil(kelompokkanPerSegmen(hasil, { terbaruDulu })).map(
      ({ key, pertama, terakhir }) => key + (pertama ? '^' : '') + (terakhir ? '$' : ''),
    );
  // Seksi 1 leads in both directions, since it holds the earliest photo (a) as well as the latest
  // (c); only its own results swap. The first head and the first result of each segment carry '^',
  // but only the last row of the whole list carries '$'.
  expect(baris(false)).toEqual(['k:MAWAR|Z1|Seksi 1^', 'a^', 'c', 'k:MAWAR|Z1|Seksi 2', 'b^$']);
  expect(baris(true)).toEqual(['k:MAWAR|Z1|Seksi 1^', 'c^', 'a', 'k:MAWAR|Z1|Seksi 2', 'b^$']);
  expect(kelompokkanPerSegmen(hasil).map(({ adaTemuan }) => adaTemuan)).toEqual([true, false]);
  expect(barisDaftarHasil([])).toEqual([]);
});

test('only neighbouring days are joined', () => {
  // The time is cut off, so the first two rows share a day. The last row has that day too, but the
  // 9th stands between them and it gets a group of its own.
  const rows = ['2025-04-10', '2025-04-10T01:00:00Z', '2025-04-09', '2025-04-10'].map((tanggalInspeksi) => ({
    tanggalInspeksi,
  }));
  expect(kelompokPerTanggal(rows).map(({ tanggal, rows: isi }) => [tanggal, isi.length])).toEqual([
    ['2025-04-10', 2],
    ['2025-04-09', 1],
    ['2025-04-10', 1],
  ]);
});

// The week begins on this very Monday, so yesterday is already last week. 6 April is two weeks
// back by that count and 8 days ago, past the limit of 7.
test.each([
  ['2025-04-14', 'Minggu ini', 'Hari ini'],
  ['2025-04-13', 'Minggu lalu', 'Kemarin'],
  ['2025-04-07', 'Minggu lalu', '7 hari lalu'],
  ['2025-04-06', 'April 2025', ''],
  ['2025-04-15', 'Minggu ini', ''],
])('on Monday 14 April, %s is %j and %j', (tanggal, judul, relatif) => {
  expect([judulKelompokRiwayat(tanggal, '2025-04-14'), relatifTanggal(tanggal, '2025-04-14')]).toEqual([
    judul,
    relatif,
  ]);
});

// WITA is UTC+8, so 01:05Z reads 09.05. The end gets a date only if it is at least 12 hours later
// and on another day: 11 h 59 m past midnight and 14 h within one day both stay plain ranges.
test.each([
  ['2025-04-10T01:05:00Z', '2025-04-10T02:35:00Z', '09.05–10.35 · 1 j 30 m'],
  ['2025-04-10T01:05:00Z', '2025-04-10T03:05:00Z', '09.05–11.05 · 2 j'],
  ['2025-04-10T23:50:00Z', '2025-04-11T00:10:00Z', '07.50–08.10 · 20 m'],
  ['2025-04-10T01:05:00Z', '2025-04-10T01:00:00Z', '09.05–09.00 · 0 m'],
  ['2025-04-10T13:00:00Z', '2025-04-11T00:59:00Z', '21.00–08.59 · 11 j 59 m'],
  ['2025-04-10T01:00:00Z', '2025-04-10T15:00:00Z', '09.00–23.00 · 14 j'],
  ['2025-04-10T00:13:00Z', '2025-04-13T23:21:00Z', '08.13 – 14 Apr 2025 07.21'],
  ['2025-04-10T01:05:00Z', null, 'Mulai 09.05'],
  [null, '2025-04-10T01:00:00Z', null],
])('from %s to %s reads %j', (mulai, selesai, teks) => {
  expect(rentangJamSesi(mulai, selesai)).toBe(teks);
});

test('a page ends with a whole day, and the next one adds the rest', () => {
  const sehari = (tanggalInspeksi: string, jumlah: number) =>
    Array.from({ length: jumlah }, () => ({ tanggalInspeksi }));
  const rows = [...sehari('2025-04-10', 61), ...sehari('2025-04-09', 10)];
  const halaman = (batas: number) => {
    const { seksi, sisa } = halamanPerHari(rows, batas);
    return [seksi.map(({ data }) => data.length), sisa];
  };
  // The limit is tested before a day is added: 0 is below 60, so all 61 rows go in, and then 61
  // stops the next day.
  expect(halaman(60)).toEqual([[61], 10]);
  expect(halaman(120)).toEqual([[61, 10], 0]);
});
