import type { Koordinat } from '@/shared/geo/koordinat';

export const enamDesimal = (derajat: number): string => derajat.toFixed(6);

export const teksTitik = ({ latitude, longitude }: Koordinat): string =>
  `${enamDesimal(latitude)}, ${enamDesimal(longitude)}`;

/** What a field shows of the long text that a receiver gives. What isn't such a text stays as it was typed. */
export function koordinatRingkas(teks: string): string {
  return /^-?\d+\.\d{7,}$/.test(teks.trim()) ? enamDesimal(Number(teks)) : teks;
}

/** "-0.975200, 122.750300", as maps and messages write a point. It may be pasted right behind a number that stands there already. */
const SEPASANG = /((?:-|(?<![\d.,-]))\d{1,2}[.,]\d{3,})[\s,;]+(-?\d{1,3}[.,]\d{3,})/;

/**
 * What a new text in one of the two fields changes. A point that is pasted there whole fills both. One that is typed digit by digit
 * doesn't, since its last digits would follow in the wrong field.
 */
export function ubahanKoordinat(
  sumbu: keyof Koordinat,
  { teks, semula }: { teks: string; semula: string },
): { [sumbu in keyof Koordinat]?: string } {
  // Read as a number, "-3,316" would be -3: a point some 35 km away.
  const bertitik = (angka: string) => angka.replaceAll(',', '.');
  const [, latitude, longitude] = (Math.abs(teks.length - semula.length) > 1 && SEPASANG.exec(teks)) || [];
  if (latitude && longitude) return { latitude: bertitik(latitude), longitude: bertitik(longitude) };
  return { [sumbu]: bertitik(teks) };
}

/** Null for a text that isn't wholly a number, such as one with a decimal comma. */
export function derajatDariTeks(teks: string): number | null {
  const derajat = Number(teks);
  return teks.trim() !== '' && Number.isFinite(derajat) ? derajat : null;
}

/** The point in the two fields of a form, which itself checks whether it can be right. */
export function titikDariIsian(latitudeText: string, longitudeText: string): Koordinat | null {
  const latitude = derajatDariTeks(latitudeText);
  const longitude = derajatDariTeks(longitudeText);
  return latitude === null || longitude === null ? null : { latitude, longitude };
}

type Derajat = number | null | undefined;

/** Null unless there is such a place on Earth: a map can't be opened anywhere else. */
export function titikDiBumi(latitude: Derajat, longitude: Derajat): Koordinat | null {
  if (typeof latitude !== 'number' || typeof longitude !== 'number') return null;
  return Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180 ? { latitude, longitude } : null;
}
