import { keTanggal } from '@/shared/util/hari';
import { describeInZones } from '@/testing/zones';

import {
  formatDateShort,
  formatRangeLabel,
  labelPeriode,
  periodRange,
  ringkasLabelPeriode,
  ringkasRentang,
  type PeriodKey,
} from './periode';

/** Half an hour after local midnight, when it is still yesterday in UTC. */
const diniHari = (hari: string) => new Date(keTanggal(hari)!.getTime() + 1_800_000);

describeInZones(() => {
  test.each<[string, PeriodKey, string | undefined, string | undefined, string]>([
    ['2025-08-06', 'HARI_INI', '2025-08-06', '2025-08-06', '6 Agu'],
    ['2025-01-01', 'KEMARIN', '2024-12-31', '2024-12-31', '31 Des 2024'],
    ['2025-08-10', 'MINGGU_INI', '2025-08-04', '2025-08-10', '4–10 Agu'],
    ['2025-08-01', 'MINGGU_INI', '2025-07-28', '2025-08-03', '28 Jul – 3 Agu'],
    ['2025-12-31', 'MINGGU_INI', '2025-12-29', '2026-01-04', '29 Des 2025 – 4 Jan 2026'],
    ['2024-02-15', 'BULAN_INI', '2024-02-01', '2024-02-29', 'Feb 2024'],
    ['2026-01-15', 'BULAN_LALU', '2025-12-01', '2025-12-31', 'Des 2025'],
    ['2025-08-06', '3_BULAN', '2025-06-01', '2025-08-31', 'Jun–Agu 2025'],
    ['2026-01-15', '3_BULAN', '2025-11-01', '2026-01-31', 'Nov 2025 – Jan 2026'],
    ['2025-08-06', 'TAHUN_INI', '2025-01-01', '2025-12-31', '2025'],
    ['2025-08-06', '2_TAHUN', '2024-01-01', '2025-12-31', '2024–2025'],
    ['2025-08-06', 'SEMUA', undefined, undefined, 'Semua data'],
    ['2025-08-06', 'CUSTOM', undefined, undefined, 'Semua data'],
  ])('on %s, %s is %s to %s', (hari, key, from, to, ringkas) => {
    const rentang = periodRange(key, null, diniHari(hari));
    expect(rentang).toEqual({ from, to });
    expect(ringkasRentang(rentang, diniHari(hari))).toBe(ringkas);
  });
});

test.each([
  ['2025-08-05', '2025-08-05', '5 Agu 2025'],
  ['2025-08-01', '2025-08-31', '1–31 Agu 2025'],
  ['2025-07-28', '2025-08-03', '28 Jul – 3 Agu 2025'],
  ['2024-12-28', '2025-01-03', '28 Des 2024 – 3 Jan 2025'],
  ['abc', '2025-08-01', 'abc – 2025-08-01'],
])('%s to %s is labelled %s', (from, to, label) => {
  expect(formatRangeLabel({ from, to })).toBe(label);
});

test.each([
  ['2025-08-05T10:00:00', '5 Ags 2025'],
  ['2025-08', '2025-08'],
])('the day %s is written %s', (hari, teks) => {
  expect(formatDateShort(hari)).toBe(teks);
});

test.each<[PeriodKey, string, string]>([
  ['BULAN_INI', 'Bulan Ini · Agustus 2025', 'Agu 2025'],
  ['TAHUN_INI', 'Tahun Ini · 2025', '2025'],
  ['SEMUA', 'Semua Periode', 'Semua Periode'],
  ['CUSTOM', '3–9 Agu 2025', '3–9 Agu 2025'],
])('%s is "%s" in the header and "%s" on the button', (key, header, tombol) => {
  expect(labelPeriode(key, { from: '2025-08-03', to: '2025-08-09' }, diniHari('2025-08-06'))).toBe(header);
  expect(ringkasLabelPeriode(header)).toBe(tombol);
});
