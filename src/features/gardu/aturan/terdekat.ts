import { METER_PER_DERAJAT_BUJUR, METER_PER_DERAJAT_LINTANG, meterPerDerajatBujur } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';

import type { AsetGardu } from '../rekaman';

export const RADIUS_SARAN_GARDU_METER = 1000;
export const MAKS_SARAN_GARDU = 10;

/** Keeps the box finite near the poles. */
const COS_TERKECIL = 0.01;

type Berletak = Pick<AsetGardu, 'latitude' | 'longitude'>;

export interface SaranGardu<Gardu = AsetGardu> {
  gardu: Gardu;
  /** Whole metres. */
  jarakMeter: number;
}

/** The distance on a plane that touches the earth at `a`. */
export function jarakTitikMeter(a: Koordinat, b: Koordinat): number {
  const dx = (b.longitude - a.longitude) * meterPerDerajatBujur(a.latitude);
  const dy = (b.latitude - a.latitude) * METER_PER_DERAJAT_LINTANG;
  return Math.sqrt(dx * dx + dy * dy);
}

export function kotakSekitar({ latitude, longitude }: Koordinat, radius: number) {
  const dLat = radius / METER_PER_DERAJAT_LINTANG;
  const dLng = radius / Math.max(METER_PER_DERAJAT_BUJUR * COS_TERKECIL, meterPerDerajatBujur(latitude));
  return { latMin: latitude - dLat, latMax: latitude + dLat, lngMin: longitude - dLng, lngMax: longitude + dLng };
}

/** Nearest first. The radius is tested before rounding, so 1000.2 m is too far. */
export function urutkanGarduTerdekat<Gardu extends Berletak>(
  daftar: readonly Gardu[],
  titik: Koordinat,
  { radius = RADIUS_SARAN_GARDU_METER, jumlah = MAKS_SARAN_GARDU } = {},
): SaranGardu<Gardu>[] {
  const jarakKe = ({ latitude, longitude }: Berletak) =>
    latitude === null || longitude === null ? Infinity : jarakTitikMeter(titik, { latitude, longitude });
  return daftar
    .map((gardu) => ({ gardu, jarak: jarakKe(gardu) }))
    .filter(({ jarak }) => jarak <= radius)
    .sort((a, b) => a.jarak - b.jarak)
    .slice(0, jumlah)
    .map(({ gardu, jarak }) => ({ gardu, jarakMeter: Math.round(jarak) }));
}
