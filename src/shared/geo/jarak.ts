import type { Koordinat, LatLng, Letak } from './koordinat';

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

/** How far along the way from a to b the point nearest to the origin lies, from 0 to 1. */
function bagianTerdekat(a: Titik, b: Titik): number {
  const dx = b.x - a.x;
  const dy = b.y - a.y;
  const panjangKuadrat = dx ** 2 + dy ** 2;
  return panjangKuadrat === 0 ? 0 : Math.min(1, Math.max(0, -(a.x * dx + a.y * dy) / panjangKuadrat));
}

/** The piece of a line that comes nearest to a point, by the number of its end. On a tie it is the first. */
function ruasTerdekat(latitude: number, longitude: number, jalur: readonly LatLng[]) {
  const meterPerBujur = meterPerDerajatBujur(latitude);
  const terdekat = { ujung: 0, bagian: 0, jarak: Infinity };
  let sebelumnya: Titik | undefined;
  for (const [ujung, [lintang, bujur]] of jalur.entries()) {
    const titik = { x: (bujur - longitude) * meterPerBujur, y: (lintang - latitude) * METER_PER_DERAJAT_LINTANG };
    const awal = sebelumnya ?? titik;
    const bagian = bagianTerdekat(awal, titik);
    const jarak = Math.hypot(awal.x + bagian * (titik.x - awal.x), awal.y + bagian * (titik.y - awal.y));
    if (jarak < terdekat.jarak) Object.assign(terdekat, { ujung, bagian, jarak });
    sebelumnya = titik;
  }
  return terdekat;
}

/**
 * From a point to the nearest place on a line of [latitude, longitude] pairs, on a plane: right for the short distances
 * of a patrol. A line without points is infinitely far.
 */
export function jarakKeJalurMeter(latitude: number, longitude: number, jalur: readonly LatLng[]): number {
  return ruasTerdekat(latitude, longitude, jalur).jarak;
}

export interface Proyeksi {
  /** Metres along the line, from its start to the place nearest to the point. */
  posisi: number;
  /** Metres from the point to that place. */
  jarak: number;
}

/** Where along a line a point lies. Null when either has no position. */
export function proyeksiKeGaris({ lat, lng }: Letak, garis: readonly LatLng[]): Proyeksi | null {
  const { ujung, bagian, jarak } = ruasTerdekat(lat, lng, garis);
  if (!Number.isFinite(jarak)) return null;
  const meterPerBujur = meterPerDerajatBujur(lat);
  let posisi = 0;
  for (let nomor = 1; nomor <= ujung; nomor += 1) {
    const [[lintangA, bujurA], [lintangB, bujurB]] = [garis[nomor - 1]!, garis[nomor]!];
    const panjang = Math.hypot((bujurB - bujurA) * meterPerBujur, (lintangB - lintangA) * METER_PER_DERAJAT_LINTANG);
    posisi += nomor === ujung ? bagian * panjang : panjang;
  }
  return { posisi, jarak };
}

/** "850 m", from a kilometre on "1.2 km". */
export function teksJarak(meter: number): string {
  if (meter < 1000) return `${meter} m`;
  // Rounded first: toFixed alone makes 1.1 of 1.15, which is stored as a little less.
  return `${(Math.round(meter / 100) / 10).toFixed(1)} km`;
}

/** From a kilometre on: "1,2 km", from ten on "12 km". */
export const kmSingkat = (meter: number): string =>
  `${(meter / 1000).toFixed(meter < 10_000 ? 1 : 0).replace('.', ',')} km`;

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
