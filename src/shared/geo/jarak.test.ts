/*
 * Checks distances between two points, from a point to a line and to a named segment, and how
 * metres are written. Two points are measured on a sphere, lines on a plane with 110,574 and
 * 111,320 metres to a degree.
 */
import { haversineDistanceMeters, jarakKeJalurMeter, jarakKeSegmen, teksJarak } from './jarak';

test.each([
  [{ latitude: 0, longitude: 1 }, (Math.PI * 12_742_000) / 360],
  [{ latitude: 1, longitude: 0 }, (Math.PI * 12_742_000) / 360],
  [{ latitude: 0, longitude: 180 }, (Math.PI * 12_742_000) / 2],
])('from 0, 0 to %j', (titik, meter) => {
  expect(haversineDistanceMeters({ latitude: 0, longitude: 0 }, titik)).toBeCloseTo(meter, 3);
});

/**
 * Latitude comes first in each pair. At latitude 60 a degree of longitude is half as long, so
 * 0.001 of it gives 55.66 metres instead of 111.32.
 */
type Jalur = [number, number][];
// oxfmt-ignore
test.each<[string, number, Jalur, number]>([
  ['beside the line', 0, [[0.001, -0.001], [0.001, 0.001]], 110.574],
  ['beyond its end', 0, [[0, 0.002], [0, 0.001]], 111.32],
  ['near the middle of three', 0, [[0.01, -0.01], [0.001, 0], [0.01, 0.01]], 110.574],
  ['a line of one point', 60, [[60, 0.001]], 55.66],
  ['a point drawn twice', 60, [[60, 0.001], [60, 0.001]], 55.66],
  ['a line without points', 0, [], Infinity],
])('distance to a line: %s', (_, latitude, jalur, meter) => {
  expect(jarakKeJalurMeter(latitude, 0, jalur)).toBeCloseTo(meter, 2);
});

test.each([
  [0, '0 m'],
  [999, '999 m'],
  [1000, '1.0 km'],
  [1149, '1.1 km'],
  [1150, '1.2 km'],
  [1250, '1.3 km'],
  [9950, '10.0 km'],
])('%d metres read %j', (meter, expected) => {
  expect(teksJarak(meter)).toBe(expected);
});

test.each([
  [' seksi 2 ', 40],
  ['SEKSI 3', null],
  ['SEKSI 9', null],
  ['', null],
  [undefined, null],
])('the segment %j is %j metres away', (segmen, expected) => {
  // An empty choice must not match the suggestion with the empty name. Of two equal names the
  // first counts, hence 40 and not 90.
  const saran = [
    { isian: { segmen: '' }, jarakMeter: 5 },
    { isian: { segmen: 'SEKSI 2' }, jarakMeter: 40 },
    { isian: { segmen: 'SEKSI 2' }, jarakMeter: 90 },
    { isian: { segmen: 'SEKSI 3' }, jarakMeter: null },
  ];
  expect(jarakKeSegmen(saran, segmen)).toBe(expected);
});
