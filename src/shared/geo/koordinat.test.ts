/*
 * Checks which pairs can stand on the map, limits included, and which lie too near 0/0 to count as
 * measured.
 */
import { koordinatTerpakai, titikNolSemu } from './koordinat';

test.each([
  [0, 0, false],
  [0, 0.00001, true],
  [90, 180, true],
  [-90, -180, true],
  [90.5, 0, false],
  [0, -180.5, false],
  ['1.5', 100, false],
  [1.5, null, false],
  [NaN, 100, false],
  [1.5, Infinity, false],
])('%j, %j can stand on the map: %j', (latitude, longitude, expected) => {
  expect(koordinatTerpakai(latitude, longitude)).toBe(expected);
});

// Both numbers must stay below 0.0001; one that reaches it gives false.
test.each([
  [0.00009, -0.00009, true],
  [0.0001, 0, false],
  [0, -0.0001, false],
])('%d, %d was never measured: %j', (latitude, longitude, expected) => {
  expect(titikNolSemu(latitude, longitude)).toBe(expected);
});
