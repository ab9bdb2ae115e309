import type { LatLng } from '@/shared/geo/koordinat';

import { asetTempel, jalurDekat, jarakMeter } from './aturan';

const KHATULISTIWA = { lat: 0, lng: 120 };
const utara = (km: number): LatLng => [km / 110.574, 120];
const timur = (km: number): LatLng => [0, 120 + km / 111.32];
const sudut = (km: number): LatLng => [utara(km)[0], timur(km)[1]];

test.each<[string, LatLng[], boolean]>([
  ['a vertex 4.9 km to the north', [utara(9), utara(4.9)], true],
  ['vertices 6 km to either side, with the centre between them', [timur(6), timur(-6)], false],
  ['a vertex in the corner of the box, 5.7 km away', [sudut(4), sudut(9)], false],
  ['a single vertex', [utara(0)], false],
  ['no vertex', [], false],
])('a line with %s: drawn %#', (_, coords, tampil) => {
  expect(jalurDekat([{ coords }], KHATULISTIWA)).toEqual(tampil ? [{ coords }] : []);
});

test('without a centre there are no lines near it', () => {
  const jalur = [{ coords: [utara(0), utara(1)] }];
  expect([null, { lat: NaN, lng: 120 }, { lat: 0, lng: Infinity }].map((pusat) => jalurDekat(jalur, pusat))).toEqual([
    [],
    [],
    [],
  ]);
});

test('the pin snaps to the nearest asset within 20 pixels, at zoom 18 some 12 metres', () => {
  const aset = (id: string, meter: number) => ({ id, lat: 0, lng: 120 + meter / 111_195 });
  const tempel = (...daftar: ReturnType<typeof aset>[]) => asetTempel(daftar, KHATULISTIWA, 18)?.aset.id;
  expect(tempel()).toBeUndefined();
  expect(tempel(aset('jauh', 13))).toBeUndefined();
  expect(tempel(aset('batas', 11), aset('dekat', 3), aset('sama dekat', -3), aset('jauh', 13))).toBe('dekat');
  expect(asetTempel([aset('batas', 11)], KHATULISTIWA, 18)?.jarakM).toBeCloseTo(11, 2);
});

test('the far side of the Earth is half its circumference away', () => {
  expect(jarakMeter({ lat: 12.3, lng: -60 }, { lat: -12.3, lng: 120 })).toBeCloseTo(6_371_000 * Math.PI, 0);
});
