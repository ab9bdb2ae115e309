import { kunciWilayah } from './kunci-wilayah';

test.each([
  [' ulp  Kota ', 'ULP', 'KOTA'],
  ['UP3 kota', 'UP3', 'KOTA'],
  ['UP3 Kota', 'ULP', 'UP3 KOTA'],
  ['Ulpian', 'ULP', 'ULPIAN'],
  [null, 'UP3', ''],
] as const)('%j as %s is compared as %j', (nama, jenis, expected) => {
  expect(kunciWilayah(nama, jenis)).toBe(expected);
});
