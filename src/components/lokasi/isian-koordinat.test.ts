import { koordinatRingkas, titikDariIsian } from './isian-koordinat';

test.each([
  ['-8.6705123', '-8.670512'],
  ['-8.67051234', '-8.670512'],
  [' 115.12345678 ', '115.123457'],
  ['115.123456', '115.123456'],
  ['8,12345678', '8,12345678'],
  [' 115.1 ', ' 115.1 '],
])('a field shows "%s" as "%s"', (isian, tampil) => {
  expect(koordinatRingkas(isian)).toBe(tampil);
});

test.each([
  ['-8.5', '', null],
  ['-8.5', '  ', null],
  ['abc', '115', null],
  ['-8,5', '115', null],
  ['0', '0', { latitude: 0, longitude: 0 }],
  [' -8.5 ', '115.25', { latitude: -8.5, longitude: 115.25 }],
  ['95', '200', { latitude: 95, longitude: 200 }],
])('the fields "%s" and "%s" hold %j', (latitude, longitude, titik) => {
  expect(titikDariIsian(latitude, longitude)).toEqual(titik);
});
