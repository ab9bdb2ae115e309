import { describeInZones } from '@/testing/zones';

import {
  dateStringWita,
  formatDateTime,
  formatTanggalLengkap,
  formatWita,
  ISO_DATE_PATTERN,
  nowIsoUtc,
  relativeTime,
  todayWita,
  toInstant,
} from './wita';

const JAM_1430 = '2024-03-05T06:30:00.000Z';

describeInZones(() => {
  test.each([
    ['2024-03-05 14:30', JAM_1430],
    [' 2024-03-05T14:30:00 ', JAM_1430],
    ['2024-03-05T06:30:00Z', JAM_1430],
    ['2024-03-05 06:30:00+00', JAM_1430],
    ['2024-03-05T15:30:00+09:00', JAM_1430],
    ['2024-03-05 03:00-03:30', JAM_1430],
    ['2024-03-05T14:30:00.000+0800', JAM_1430],
    ['2024-03-05 06:30:00.123456+00', '2024-03-05T06:30:00.123Z'],
    ['2024-03-05 14:30:00.5', '2024-03-05T06:30:00.500Z'],
    ['2024-03-05', '2024-03-05T00:00:00.000Z'],
  ])('reads %j', (text, expected) => {
    expect(toInstant(text).toISOString()).toBe(expected);
  });

  test.each(['2024-13-05', '2024-00-05T10:00:00Z', '2024-31-05 14:30', ''])('%j is no time', (text) => {
    expect(toInstant(text).getTime()).toBeNaN();
  });

  test('the day changes at midnight in WITA', () => {
    const [before, midnight] = [new Date('2024-12-31T15:59:59.999Z'), new Date('2024-12-31T16:00:00Z')];
    expect([todayWita(before), todayWita(midnight)]).toEqual(['2024-12-31', '2025-01-01']);
    expect([dateStringWita(before), dateStringWita(midnight)]).toEqual(['2024-12-31', '2025-01-01']);
    expect(formatTanggalLengkap(midnight)).toBe('Rabu, 1 Januari 2025');
    expect(formatWita(midnight, { withTime: true })).toBe('1 Jan 2025 00:00');
    expect(nowIsoUtc(midnight)).toBe('2024-12-31T16:00:00.000Z');
  });

  test.each([
    ['2024-03-05', '5 Mar 2024'],
    ['2024-13-05', null],
    ['2024-03-05 14:30', '5 Mar 2024 · 14:30'],
    [new Date('2024-08-17T23:05:00Z'), '18 Agu 2024 · 07:05'],
    [Date.parse(JAM_1430), '5 Mar 2024 · 14:30'],
    ['', null],
    ['kemarin sore', null],
    [null, null],
    [undefined, null],
  ])('shows %j as %j', (value, expected) => {
    expect(formatDateTime(value)).toBe(expected);
  });

  test.each([
    ['2024-03-05', 'Selasa, 5 Maret 2024'],
    ['2024-03-05T23:00:00Z', 'Selasa, 5 Maret 2024'],
    ['2024-01-01', 'Senin, 1 Januari 2024'],
    ['—', '—'],
    ['05/03/2024', '05/03/2024'],
    ['2024-03-', '2024-03-'],
    [new Date(NaN), ''],
  ])('writes %j in full as %j', (value, expected) => {
    expect(formatTanggalLengkap(value)).toBe(expected);
  });
}, ['UTC', 'Asia/Jayapura']);

test.each([
  [-600, 'baru saja'],
  [59, 'baru saja'],
  [60, '1 menit lalu'],
  [3599, '59 menit lalu'],
  [3600, '1 jam lalu'],
  [86_399, '23 jam lalu'],
  [86_400, 'kemarin'],
  [172_799, 'kemarin'],
  [172_800, '2 hari lalu'],
  [604_799, '6 hari lalu'],
  [604_800, '1 minggu lalu'],
  [2_591_999, '4 minggu lalu'],
  [2_592_000, '5 Mar 2024'],
])('%d seconds ago is %j', (detik, expected) => {
  expect(relativeTime(JAM_1430, Date.parse(JAM_1430) + detik * 1000)).toBe(expected);
});

test('a date that cannot be read never breaks a screen', () => {
  expect([formatWita('?', { withTime: true }), relativeTime('?'), dateStringWita(NaN)]).toEqual(['', '', '']);
});

test.each([
  ['2024-03-05', true],
  ['2024-3-5', false],
  [' 2024-03-05', false],
  ['2024-03-05\n', false],
  ['2024-03-05T00:00:00Z', false],
])('%j is a date alone: %j', (text, expected) => {
  expect(ISO_DATE_PATTERN.test(text)).toBe(expected);
});
