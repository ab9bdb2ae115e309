import type { Koordinat, LatLng } from './koordinat';

const DIAMETER_BUMI_METER = 12_742_000;
export const METER_PER_DERAJAT_LINTANG = 110_574;
export const METER_PER_DERAJAT_BUJUR = 111_320;

const radian = (derajat: number) => (derajat * Math.PI) / 180;

/** A degree of longitude gets shorter towards the poles. */
export const meterPerDerajatBujur = (latitude: number) => METER_PER_DERAJAT_BUJUR * Math.cos(radian(latitude));

export function haversineDistanceMeters(a: Koordinat, b: Koordinat): number {
  const lintang = Math.sin(radian(b.latitude - a.latitude) / 2) ** 2;
  const bujur = Math.sin(radian(b.longitude - a.longitude) / 2) ** 2;
  const h = lintang + Math.cos(radian(a.latitude)) * Math.cos(radian(b.latitude)) * bujur;
  return DIAMETER_BUMI_METER * Math.asin(Math.sqrt(h));
}

interface Titik {
  x: number;
  y: number;
}

/** The distance from the origin to the nearest point between a and b. */
function jarakKeRuas(a: Titik, b: Titik): number {
  const dx = b.x - a.x;
  const dy = b.y - a.y;
  const panjangKuadrat = dx ** 2 + dy ** 2;
  const t = panjangKuadrat === 0 ? 0 : Math.min(1, Math.max(0, -(a.x * dx + a.y * dy) / panjangKuadrat));
  return Math.hypot(a.x + t * dx, a.y + t * dy);
}

/**
 * From a point to the nearest place on a line of [latitude, longitude] pairs, on a plane: right for the short distances
 * of a patrol. A line without points is infinitely far.
 */
export function jarakKeJalurMeter(latitude: number, longitude: number, jalur: readonly LatLng[]): number {
  const meterPerBujur = meterPerDerajatBujur(latitude);
  let terdekat = Infinity;
  let sebelumnya: Titik | undefined;
  for (const [lintang, bujur] of jalur) {
    const titik = { x: (bujur - longitude) * meterPerBujur, y: (lintang - latitude) * METER_PER_DERAJAT_LINTANG };
    terdekat = Math.min(terdekat, jarakKeRuas(sebelumnya ?? titik, titik));
    sebelumnya = titik;
  }
  return terdekat;
}

/** "850 m", from a kilometre on "1.2 km". */
export function teksJarak(meter: number): string {
  if (meter < 1000) return `${meter} m`;
  // Rounded first: toFixed alone makes 1.1 of 1.15, which is stored as a little less.
  return `${(Math.round(meter / 100) / 10).toFixed(1)} km`;
}

interface SaranBerjarak {
  isian: { segmen: string };
  jarakMeter: number | null;
}

/** How far the segment chosen in a form is, when it is among the suggestions near the officer. */
export function jarakKeSegmen(saran: readonly SaranBerjarak[], segmen: string | null | undefined): number | null {
  const dicari = segmen?.trim().toUpperCase();
  if (!dicari) return null;
  return saran.find(({ isian }) => isian.segmen.trim().toUpperCase() === dicari)?.jarakMeter ?? null;
}
