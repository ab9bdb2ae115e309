/*
 * Checks how dated rows become sections and list entries, how a day is headed, and how the
 * calendar lays out a month and answers taps. Grouping and flattening are tested as one chain, the
 * sections of the first feeding the second. What depends on a calendar day runs inside
 * `describeInZones`, since days must be counted by local date and not by elapsed hours.
 */
import { describeInZones } from '@/testing/zones';

import { ketukHari, pekanBulan, ringkasanKalender } from './kalender';
import { groupByTanggal, judulHari, ratakanSeksi } from './seksi';

// '2025-03' is too short for a day, so a joins f under the empty title, while d loses its time and
// joins b and e. Pairs never cross a section and take the key of their first row: b and d, then e
// alone.
test('days come newest first with the undated last, as rows or in pairs', () => {
  const tanggal = { a: '2025-03', b: '2025-03-05', c: '2025-03-07', d: '2025-03-05T10:00', e: '2025-03-05', f: null };
  const rows = Object.entries(tanggal).map(([kunci, hari]) => ({ kunci, hari }));
  const kunci = (row: { kunci: string }) => row.kunci;
  const seksi = groupByTanggal(rows, ({ hari }) => hari);

  const daftar = ratakanSeksi(seksi, { grid: false, berkepala: true, kunci });
  expect(daftar.data.map(({ key }) => key).join(' ')).toBe('h:2025-03-07 c h:2025-03-05 b d e h: a f');
  expect(daftar.sticky).toEqual([0, 2, 6]);
  const grid = ratakanSeksi(seksi, { grid: true, berkepala: false, kunci });
  expect(grid.data.map(({ key }) => key).join(' ')).toBe('c b e a');
});

describeInZones(() => {
  test.each([
    ['2025-08-11', 'Senin, 11 Agustus 2025', 'Hari ini'],
    ['2025-08-10', 'Minggu, 10 Agustus 2025', 'Kemarin'],
    ['2025-08-04', 'Senin, 4 Agustus 2025', '7 hari lalu'],
    ['2025-08-03', 'Minggu, 3 Agustus 2025', undefined],
    ['2025-08-12', 'Selasa, 12 Agustus 2025', undefined],
    ['tidak-tahu', 'tidak-tahu', undefined],
    ['', 'Tanpa tanggal', undefined],
  ])('just after midnight on 11 August, the day %j is headed "%s", %s', (hari, label, sub) => {
    // Months count from 0 here, so 7 is August. At ten past midnight the 10th is only minutes
    // back, yet already "Kemarin".
    expect(judulHari(hari, new Date(2025, 7, 11, 0, 10).getTime())).toEqual({ label, sub });
  });

  // February 2021 starts on a Monday and fills exactly 4 weeks. June 2025 starts on a Sunday, so 6
  // empty cells and 30 days need 6 weeks.
  test.each([
    [2021, 1, 4, 0],
    [2025, 5, 6, 6],
  ])(
    'the calendar of %i, month %i, has %i weeks and %i empty cells before the first',
    (tahun, bulan, pekan, kosong) => {
      const kisi = pekanBulan(tahun, bulan);
      expect(kisi.map((baris) => baris.length)).toEqual(Array(pekan).fill(7));
      expect(kisi[0]?.indexOf(`${tahun}-0${bulan + 1}-01`)).toBe(kosong);
    },
  );

  // Both ends count, so 3 to 9 August is 7 days. Tapping the single picked day again clears the
  // choice.
  test('taps pick a day, then a range in either direction, then start again', () => {
    const sehari = ketukHari({ from: '2025-08-01', to: '2025-08-20' }, '2025-08-09')!;
    expect(ringkasanKalender(sehari)).toBe('9 Ags 2025 · 1 hari');
    expect(ketukHari(sehari, '2025-08-09')).toBeNull();
    expect(ringkasanKalender(ketukHari(sehari, '2025-08-03')!)).toBe('3 Ags 2025 – 9 Ags 2025 · 7 hari');
    expect(ketukHari(sehari, '2025-09-01')).toEqual({ from: '2025-08-09', to: '2025-09-01' });
  });
});
