import { posisiTarikan, tarikanMenutup } from './tarikan';

test.each([
  ['grabber', 50, 50],
  ['grabber', -120, -20],
  ['grabber', -100_000, -39.95],
  ['anywhere', 50, 50],
  ['anywhere', -120, 0],
] as const)('dragged by the %s, a pull of %d px puts the sheet at %d', (cara, tarikan, posisi) => {
  expect(posisiTarikan(tarikan, cara)).toBeCloseTo(posisi, 1);
});

test.each([
  [120, 800, false],
  [121, 0, true],
  [1, 801, true],
])('let go %d px below where it began, at %d px per second: closes %s', (jarak, laju, menutup) => {
  expect(tarikanMenutup(jarak, laju)).toBe(menutup);
});
