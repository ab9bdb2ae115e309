/*
 * Compares `jalurSekitar` with the measured distance to 400 short lines: none within the radius
 * may be lost, while some beyond it may stay.
 */
import { jarakKeJalurMeter } from './jarak';
import type { LatLng } from './koordinat';
import { jalurSekitar } from './kotak';

test('keeps every line that passes near, whatever its direction, and drops most of the others', () => {
  const lines = Array.from({ length: 400 }, (_, ke) => {
    // Twenty rows of twenty, with starts about 440 metres apart, so a radius of 500 reaches
    // several lines.
    const [lintang, bujur] = [-0.9 + Math.floor(ke / 20) * 0.004, 122.6 + (ke % 20) * 0.004];
    // In turn the lines run down, level and up.
    const miring = ((ke % 3) - 1) * 0.003;
    const coords: LatLng[] = [[lintang, bujur], [lintang + miring, bujur + 0.002]]; // oxfmt-ignore
    return { coords };
  });
  const titik = { latitude: -0.8603, longitude: 122.6411 };
  const dekat = lines.filter(({ coords }) => jarakKeJalurMeter(titik.latitude, titik.longitude, coords) <= 500);
  const hasil = jalurSekitar(titik, lines, 500);
  expect(dekat.length).toBeGreaterThan(2);
  expect(hasil).toEqual(expect.arrayContaining(dekat));
  expect(hasil.length).toBeLessThan(dekat.length * 2);
  expect(jalurSekitar(titik, [{ coords: [] }], 500)).toEqual([]);
});
