import { ingatPerObjek } from '@/shared/util/ingat';

import { METER_PER_DERAJAT_LINTANG, meterPerDerajatBujur } from './jarak';
import type { Koordinat, LatLng } from './koordinat';

type Kotak = readonly [selatan: number, barat: number, utara: number, timur: number];

/** Lines keep their points, so each box is measured once. */
const kotakDari = ingatPerObjek((jalur: readonly LatLng[]): Kotak => {
  let [selatan, barat, utara, timur] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const titik of jalur) {
    // The phone's engine takes three times as long for `[lintang, bujur]`, and there are 150,000 points.
    const lintang = titik[0];
    const bujur = titik[1];
    if (lintang < selatan) selatan = lintang;
    if (lintang > utara) utara = lintang;
    if (bujur < barat) barat = bujur;
    if (bujur > timur) timur = bujur;
  }
  return [selatan, barat, utara, timur];
});

/**
 * Keeps the lines that may pass within so many metres of a point. It looks only at the box around each line, so measure
 * the ones that are left: a network of 150,000 poles holds up the phone when each of them is measured.
 */
export function jalurSekitar<Satu extends { coords: readonly LatLng[] }>(
  { latitude, longitude }: Koordinat,
  lines: readonly Satu[],
  meter: number,
): Satu[] {
  // A hair wider, so that rounding loses no line at the very edge.
  const tinggi = (meter * 1.001) / METER_PER_DERAJAT_LINTANG;
  const lebar = (meter * 1.001) / meterPerDerajatBujur(latitude);
  return lines.filter(({ coords }) => {
    const [selatan, barat, utara, timur] = kotakDari(coords);
    return (
      latitude >= selatan - tinggi &&
      latitude <= utara + tinggi &&
      longitude >= barat - lebar &&
      longitude <= timur + lebar
    );
  });
}
