import type { MapFeature } from '@/platform/map/types';

import { bungkusBujur, pilihFitur } from './tekan';

const titik = (nama: string, properties: object, lng: number, lat = 0): MapFeature => ({
  type: 'Feature',
  properties: { nama, ...properties },
  geometry: { type: 'Point', coordinates: [lng, lat] },
});
const garis = (nama: string, ...coordinates: [number, number][]): MapFeature => ({
  type: 'Feature',
  properties: { nama },
  geometry: { type: 'LineString', coordinates },
});

const terpotong: MapFeature = {
  type: 'Feature',
  properties: { nama: 'terpotong' },
  geometry: {
    type: 'MultiLineString',
    coordinates: [
      [
        [-5, 1],
        [5, 1],
      ],
      [
        [-5, 0.001],
        [5, 0.001],
      ],
    ],
  },
};

const kluster = titik('kluster', { cluster: true, k: undefined }, 0.003);
const wo = titik('wo', { k: 'w' }, 0.002);
const pin = titik('pin', { k: 'p' }, 0.001);
const gardu = titik('gardu', { k: 'g' }, 0);

test.each([
  ['a cluster before everything', [gardu, pin, wo, kluster], true, 'kluster'],
  ['a work order before a substation', [gardu, wo], true, 'wo'],
  ['a pin before a substation', [gardu, pin], true, 'pin'],
  ['the nearest of a kind', [titik('jauh', { k: 'w' }, 0.004), wo], true, 'wo'],
  ['the first of equals', [wo, titik('kembar', { k: 'w' }, 0.002)], true, 'wo'],
  ['the nearest where kinds don’t count', [kluster, gardu], false, 'gardu'],
  [
    'the line whose segment passes nearer, though its ends are farther',
    [garis('ujung dekat', [0.002, 0], [0.002, 1]), garis('melintas', [-5, 0.001], [5, 0.001]), garis('titik', [0, 0])],
    false,
    'melintas',
  ],
  ['the line of which any part is nearest', [garis('utuh', [-5, 0.002], [5, 0.002]), terpotong], false, 'terpotong'],
])('a tap means %s', (_, fitur, berperingkat, nama) => {
  expect(pilihFitur(fitur, [0, 0], { berperingkat })?.properties?.nama).toBe(nama);
});

test('far from the equator a degree of longitude is shorter', () => {
  const timur = titik('timur', {}, 0.0018, 60);
  const utara = titik('utara', {}, 0, 60.001);
  expect(pilihFitur([utara, timur], [0, 60], { berperingkat: false })).toBe(timur);
});

test('longitudes stay on the globe', () =>
  expect([190, -190, 180, 115].map(bungkusBujur)).toEqual([-170, 170, -180, 115]));
