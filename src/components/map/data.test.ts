import { sekaligus } from '@/shared/util/bertahap';

import { susunGaris, susunTitik } from './data-garis';
import { susunMarker } from './data-marker';
import { hitungPandanganAwal } from './pandangan-awal';

const baca = (data: string) =>
  (JSON.parse(data) as { features: { properties: object; geometry: { coordinates: unknown } }[] }).features.map(
    ({ properties, geometry }) => ({ ...properties, di: geometry.coordinates }),
  );

const di = { latitude: -8.5, longitude: 115.2 };

test('markers: the last of each id in its place, unusable ones left out, colours checked', () => {
  const { data, ikon, perId } = sekaligus(
    susunMarker([
      { id: 'a', kind: 'gardu', ...di, color: '#F00' },
      { id: 'b', kind: 'wo', ...di, color: 'rgba(1, 2, 3, 0.5)' },
      { id: 'c', kind: 'tiang', ...di, color: 'red' },
      { id: '', ...di },
      { id: 'd', latitude: NaN, longitude: 115 },
      { id: 'tertukar', latitude: 122.75, longitude: -0.87 },
      null,
      { id: 'a', kind: 'gardu', latitude: -8, longitude: 115, color: '#0F0' },
    ]),
  );
  expect(baca(data)).toEqual([
    { id: 'b', k: 'w', w: 'rgba(1,2,3,0.5)', ik: 'ikon-w-rgba(1, 2, 3, 0.5)', di: [115.2, -8.5] },
    { id: 'c', k: 'p', w: 'rgba(0,102,204,1)', ik: '', di: [115.2, -8.5] },
    { id: 'a', k: 'g', w: 'rgba(0,255,0,1)', ik: 'ikon-g-#0F0', di: [115, -8] },
  ]);
  expect(ikon).toBe('ikon-g-#0F0\nikon-w-rgba(1, 2, 3, 0.5)');
  expect(perId.get('a')?.latitude).toBe(-8);
});

test('lines: shared stretches side by side, hexadecimal colours only', () => {
  const { data, perId } = sekaligus(
    susunGaris([
      { id: 'a', coords: [[-8, 115], [-8.1, 115.1]], color: 'rgb(1,2,3)' }, // oxfmt-ignore
      { id: 'pendek', coords: [[-8, 115]] },
      { id: 'b', coords: [[-8, 115], [-8.1, 115.1]], color: '#00FF00', dashed: true }, // oxfmt-ignore
    ]),
  );
  const garis = { di: [[115, -8], [115.1, -8.1]] }; // oxfmt-ignore
  expect(baca(data)).toEqual([
    { id: 'a', w: 'rgba(249,115,22,1)', putus: 0, geser: -0.5, ...garis },
    { id: 'b', w: 'rgba(0,255,0,1)', putus: 1, geser: 0.5, ...garis },
  ]);
  expect([...perId.keys()]).toEqual(['a', 'b']);
});

test('small points are known by their place in the list', () => {
  expect(baca(susunTitik([{ id: 'x', lat: -8, lng: 115 }]))).toEqual([{ i: 0, w: 'rgba(15,23,42,1)', di: [115, -8] }]);
});

const PUSAT = { lat: 1, lng: 2, zoom: 10 };
const marker = (latitude: number, longitude: number) => ({ id: `${latitude}`, latitude, longitude });

test.each([
  ['one marker counts for nothing', [marker(-8, 115)], { center: [2, 1], zoom: 9 }],
  [
    'several are shown together',
    [marker(-8, 115), marker(NaN, 0), marker(-9, 116)],
    { bounds: [115, -9, 116, -8], padding: 40 },
  ],
  ['on one spot, from very near', [marker(-8, 115), marker(-8, 115)], { center: [115, -8], zoom: 18 }],
  [
    'of a task with swapped numbers, the others',
    [marker(122.75, -0.87), marker(-8, 115), marker(-9, 116)],
    { bounds: [115, -9, 116, -8], padding: 40 },
  ],
  ['without any valid place, the centre', [marker(NaN, 115), marker(NaN, 115)], { center: [2, 1], zoom: 9 }],
])('first view: %s', (_, markers, hasil) => expect(hitungPandanganAwal(markers, PUSAT)).toEqual(hasil));
