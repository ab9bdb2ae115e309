/*
 * Checks how lines are cut into stretches and moved apart where they share segments. Each case
 * runs the cutter to its end and turns the stretches into short strings, so that a whole result
 * reads at a glance. A second test looks only at when two points count as one.
 */
import type { LngLat } from '@/platform/map/types';
import { sekaligus } from '@/shared/util/bertahap';

import { cariRuas } from './garis-berimpit';

const A: LngLat = [115.1, -8.4];
const B: LngLat = [115.2, -8.4];
const C: LngLat = [115.3, -8.5];
const D: LngLat = [115.4, -8.5];
const E: LngLat = [115.2, -8.3];
const F: LngLat = [115.3, -8.6];

/**
 * Keyed by the array objects themselves, so the cases must use these constants; an equal copy
 * would print as "?".
 */
const NAMA = new Map([A, B, C, D, E, F].map((titik, ke) => [titik, 'ABCDEF'[ke]]));

/** "0:ABC+0.5/2" is the piece ABC of the first line, moved half a step to its right, where two lines run. */
const tulis = (lines: LngLat[][]) =>
  sekaligus(cariRuas(lines)).flatMap((ruas, indeks) =>
    ruas.map(({ awal, akhir, geser, berimpit }) => {
      // `akhir` is inclusive, and neighbouring stretches repeat the point where they meet, as in
      // AB and BC.
      const titik = lines[indeks]!.slice(awal, akhir + 1).map((satu) => NAMA.get(satu) ?? '?');
      return `${indeks}:${titik.join('')}${geser < 0 ? '' : '+'}${geser}/${berimpit}`;
    }),
  );

test.each([
  ['a line alone stays whole', [[A, B, C, D]], ['0:ABCD+0/1']],
  [
    'lines are cut where they share a segment',
    [
      [A, B, C, D],
      [E, B, C, F],
    ],
    ['0:AB+0/1', '0:BC-0.5/2', '0:CD+0/1', '1:EB+0/1', '1:BC+0.5/2', '1:CF+0/1'],
  ],
  [
    'against each other, both keep to the same hand and so to different sides',
    [
      [B, C],
      [C, B],
    ],
    ['0:BC-0.5/2', '1:CB-0.5/2'],
  ],
  [
    'a third line joins on the way',
    [
      [A, B, C],
      [A, B, C],
      [B, C],
    ],
    ['0:AB-0.5/2', '0:BC-1/3', '1:AB+0.5/2', '1:BC+0/3', '2:BC+1/3'],
  ],
  [
    'who passes twice counts once, and lines without a segment not at all',
    [[], [A], [B, C, B], [B, C]],
    ['2:BC-0.5/2', '2:CB+0.5/2', '3:BC+0.5/2'],
  ],
  [
    'lines that only cross share nothing',
    [
      [A, B, C],
      [E, B, F],
    ],
    ['0:ABC+0/1', '1:EBF+0/1'],
  ],
])('%s', (_, lines, potongan) => {
  expect(tulis(lines)).toEqual(potongan);
});

test('points are the same when they are written the same with 5 decimals', () => {
  const berimpit = (...lat: number[]) =>
    sekaligus(cariRuas(lat.map((satu) => [[115.1, satu], C]))).map(([ruas]) => ruas!.berimpit);
  expect(berimpit(-8.412344, -8.412336)).toEqual([2, 2]);
  // These lie closer together than the pair above, yet round apart, to -841235 and -841234. With
  // different first points no segment is shared, so each line counts alone.
  expect(berimpit(-8.412346, -8.412344)).toEqual([1, 1]);
  // Both lie next to the middle, where a product with 100,000 would round them to the wrong side.
  for (const lat of [-8.412345, -8.100005, 1.000005, 1.005015]) {
    expect(berimpit(lat, Number(lat.toFixed(5)))).toEqual([2, 2]);
  }
});
