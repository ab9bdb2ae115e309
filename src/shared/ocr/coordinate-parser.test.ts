/*
 * Feeds the parser texts as a recogniser may return them, damage included, and checks the pair,
 * its score and which texts give nothing. It also checks the area lookup, on which the parser
 * relies to accept a pair, and the messages for a coordinate that was typed.
 */
import { DAFTAR_ULP } from '../../../server/demo/wilayah';
import { parseCoordinate, parseCoordinateWithScore } from './coordinate-parser';
import { getUlpFor, isInBounds, validateCoordString } from './wilayah';

const POINT = '-1.234567, 122.345678';

// A score is 30, plus 5 for a notation and 5 for a label word. Folding turns "Lon" into "L0n",
// which breaks the labelled notation, so that row gets 30 + 5 from the loose search. In the row
// with minutes, 1 + 14/60 + 4.4/3600 is 1.234556, and the S makes it negative.
test.each([
  ['a bare pair', POINT, POINT, 35],
  ['a label', `GPS: ${POINT}`, POINT, 40],
  ['the longitude first', '122.345678, -1.234567', POINT, 35],
  ['hemisphere letters', '1.234567 S 122.345678 E', POINT, 35],
  ['letters, the longitude first', '122.345678° E, 1.234567° S', POINT, 35],
  ['letters that stick to the digits', '1.234567S 122.345678E', POINT, 35],
  ['minutes and seconds', '1°14′04.4″S 122°20′44.4″E', '-1.234556, 122.345667', 35],
  ['Indonesian labels and commas', 'Lintang: -1,234567 Bujur: 122,345678', POINT, 40],
  ['English labels', 'Lat -1.234567 Lng 122.345678', POINT, 40],
  ['English labels without a blank', 'Lat:-0.979123,Lon:122.752456', '-0.979123, 122.752456', 35],
  ['a label that folding breaks', 'Lat -1.234567 Long 122.345678', POINT, 35],
  ['letters for digits, and a long dash', '—l.234567, I22.3456O8', '-1.234567, 122.345608', 35],
  ['an S that was read as 5', '1.2345675, 122.345678', POINT, 35],
  ['a last 5 behind a minus', '-1.234565, 122.345678', '-1.234565, 122.345678', 35],
  ['a last 5 behind a long dash', 'Lat –1.23455, 122.345678', '-1.234550, 122.345678', 40],
  ['a longitude without its 1', '-1.234567 22.345678', POINT, 35],
  ['a lost point in the longitude', '-1.234567 122345678', POINT, 35],
  ['letters in front', 'S 1.234567 E 122.345678', POINT, 30],
  ['a dash before the longitude', '-1.234567 -122.345678', POINT, 30],
  ['a lost blank', '-1.234567,122.345678 ±6.0m', POINT, 30],
  ['noise between the two', '-1.234567 Rabu 12.08.2026 08.15.22 94711 35.25 m 122.345678', POINT, 35],
])('reads %s', (_, text, matchedText, score) => {
  const hit = parseCoordinateWithScore(text);
  expect(hit).toMatchObject({ matchedText, score });
  expect(parseCoordinate(text)).toBe(matchedText);
});

// One pair is well formed but lies outside the area. The rows with an N have a longitude that
// fits, and the N keeps the parser from trying the latitude in the south, where it would fit too.
test.each([
  null,
  '10:30',
  '-6.175392, 106.827153',
  '26 Des 2026 20:30 WITA ±6.0 m',
  '1.234567° N, 122.345678° E',
  '122.345678E 1.234567N',
  'N 1.234567 E 122.345678',
  '1.2O4567n,122.345678e',
  '1°14′04.4″N 122°20′44.4″E',
])('finds nothing in %s', (text) => {
  expect(parseCoordinateWithScore(text)).toBeNull();
});

test('the areas cover the demo data, and the first one holds where two overlap', () => {
  // Filters for the misses, so that a failure shows the entries that lie outside.
  expect(DAFTAR_ULP.filter(({ pusat }) => !isInBounds(...pusat))).toEqual([]);
  expect(getUlpFor(-0.875, 122.84)).toBe('LAWARO KOTA');
});

test.each([
  ['  ', 'Koordinat wajib diisi'],
  ['-1.25', 'Koordinat di luar wilayah (LAWARO KOTA, TOMPEHA, BATULENGI, MANDIGA, SALUPANDE)'],
  [` ${POINT} m`, null],
])('the typed coordinate "%s" is checked', (text, message) => {
  // Null means that there is nothing to complain about; blanks and a trailing unit do no harm.
  expect(validateCoordString(text)).toBe(message);
});
