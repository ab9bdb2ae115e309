import { faktorZoom, labelFaktorZoom, labelZoomPlatform } from './zoom';

test.each([
  [0.15, 1, 30, '2×'],
  [0.275, 1, 30, '3.5×'],
  [1, 1, 8, '8×'],
  [0, 2, 8, '2×'],
  [NaN, NaN, 8, '1×'],
  [1.7, 3, 2, '20×'],
])('position %d on a device from %d to %d is %s', (posisi, min, maks, label) => {
  expect(labelFaktorZoom(faktorZoom(posisi, min, maks))).toBe(label);
});

test.each([
  [0.04, '1×'],
  [0.15, '2.0×'],
  [0.4, '4.1×'],
  [0.75, '7.5×'],
])("position %d of the platform's camera is about %s", (posisi, label) => {
  expect(labelZoomPlatform(posisi)).toBe(label);
});
