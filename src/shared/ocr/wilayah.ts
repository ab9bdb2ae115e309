import { ULP_BOUNDS } from '@/config/wilayah-layanan';

/** The ULP in whose area a point lies. */
export function getUlpFor(lat: number, lng: number): string | null {
  const ulp = Object.entries(ULP_BOUNDS).find(
    ([, { minLat, maxLat, minLng, maxLng }]) => lat >= minLat && lat <= maxLat && lng >= minLng && lng <= maxLng,
  );
  return ulp?.[0] ?? null;
}

export function isInBounds(lat: number, lng: number): boolean {
  return getUlpFor(lat, lng) !== null;
}

/** Tells whether a text such as "-0.875, 122.75" names a point in one of the areas. */
export function isCoordStringInBounds(text: string | null | undefined): boolean {
  const [lat = NaN, lng = NaN] = (text ?? '').split(',').map(parseFloat);
  return isInBounds(lat, lng);
}

/** What is wrong with a typed coordinate; null when nothing is. @public The app itself doesn't call it. */
export function validateCoordString(text: string | null | undefined): string | null {
  if (!text?.trim()) return 'Koordinat wajib diisi';
  return isCoordStringInBounds(text) ? null : `Koordinat di luar wilayah (${Object.keys(ULP_BOUNDS).join(', ')})`;
}
