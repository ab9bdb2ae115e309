import type { Koordinat } from '@/shared/geo/koordinat';

export const enamDesimal = (derajat: number): string => derajat.toFixed(6);

export const teksTitik = ({ latitude, longitude }: Koordinat): string =>
  `${enamDesimal(latitude)}, ${enamDesimal(longitude)}`;

/** What a field shows of the long text that a receiver gives. What isn't such a text stays as it was typed. */
export function koordinatRingkas(teks: string): string {
  return /^-?\d+\.\d{7,}$/.test(teks.trim()) ? enamDesimal(Number(teks)) : teks;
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
