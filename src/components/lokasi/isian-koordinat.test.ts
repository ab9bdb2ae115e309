import { koordinatRingkas, titikDariIsian, ubahanKoordinat } from './isian-koordinat';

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

test.each([
  ['a point from a map', '', '-0.975200, 122.750300', { latitude: '-0.975200', longitude: '122.750300' }],
  [
    'one with decimal commas, over a longer one',
    '-0.97520033333333333333',
    '-0,9752; 122,7503',
    { latitude: '-0.9752', longitude: '122.7503' },
  ],
  ['one behind another number', '-0.979', '-0.979-0.9752, 122.7503', { latitude: '-0.9752', longitude: '122.7503' }],
  ['one in a link', '', 'https://maps/?q=-0.9752,122.7503', { latitude: '-0.9752', longitude: '122.7503' }],
  ['the end of one that is typed', '-0.9752 122.75', '-0.9752 122.750', { longitude: '-0.9752 122.750' }],
  ['half a point', '', '122,7503', { longitude: '122.7503' }],
])('%s in the field of the longitude', (_, semula, teks, ubahan) => {
  expect(ubahanKoordinat('longitude', { teks, semula })).toEqual(ubahan);
});
