import { fmtAngka, fmtBulat, fmtDesimal, persen } from './angka';

test.each([
  [fmtAngka(999), '999'],
  [fmtAngka(1234567.25), '1.234.567,25'],
  [fmtBulat(1234.5), '1.235'],
  [fmtBulat(-0.2), '0'],
  [fmtDesimal(2.25, 1), '2,3'],
  [fmtDesimal(2.04, 1), '2'],
  [persen(2, 3), '67%'],
  [persen(23, 40), '58%'],
  [persen(0, 0), null],
])('%j is written %j', (teks, expected) => {
  expect(teks).toBe(expected);
});
