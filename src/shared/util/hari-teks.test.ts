import { describeInZones } from '@/testing/zones';

import { akhirBulan, awalBulan, awalMinggu, geserBulan, nomorHari, selisihHari, tambahHari } from './hari-teks';

describeInZones(() => {
  test.each<[hasil: string | number, expected: string | number]>([
    [nomorHari('1970-01-01'), 0],
    [nomorHari('2024-03-05T23:30:00Z'), 19787],
    [nomorHari('2024'), nomorHari('2024-01-01')],
    [nomorHari('besok'), 0],
    [tambahHari('2026-02-27', 3), '2026-03-02'],
    [tambahHari('2026-01-01', -1), '2025-12-31'],
    [selisihHari('2026-03-02', '2026-02-27'), 3],
    [selisihHari('2026-02-27', '2026-03-02'), -3],
    [awalMinggu('2026-03-01'), '2026-02-23'],
    [awalMinggu('2026-02-23'), '2026-02-23'],
    [awalBulan('2026-03-17'), '2026-03-01'],
    [geserBulan('2026-01-15', -1), '2025-12-01'],
    [geserBulan('2026-12-31', 1), '2027-01-01'],
    [akhirBulan('2028-02-10'), '2028-02-29'],
    [akhirBulan('2026-12-05'), '2026-12-31'],
  ])('%j is %j', (hasil, expected) => {
    expect(hasil).toBe(expected);
  });
});
