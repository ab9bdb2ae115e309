import { type Koordinat, koordinatTerpakai, titikNolSemu } from './koordinat';

type Exif = Readonly<Record<string, unknown>>;

const isAngka = (nilai: unknown): nilai is number => Number.isFinite(nilai);

/** From a decimal number or [degrees, minutes, seconds]. Only the reference tells south and west from north and east. */
function derajat(nilai: unknown, acuan: unknown): number | undefined {
  const tanda = acuan === 'S' || acuan === 'W' ? -1 : 1;
  if (isAngka(nilai)) return tanda * Math.abs(nilai);
  const [bulat, menit, detik] = Array.isArray(nilai) ? (nilai as unknown[]) : [];
  if (!isAngka(bulat) || !isAngka(menit) || !isAngka(detik)) return undefined;
  return tanda * (bulat + menit / 60 + detik / 3600);
}

/** Where a photo was taken; empty when it doesn't say. */
export function bacaGpsExif(exif: Exif | null | undefined): Partial<Koordinat> {
  const gps = exif?.['{GPS}'] as Exif | null | undefined;
  const baca = (nama: string) => exif?.[`GPS${nama}`] ?? gps?.[nama];
  const latitude = derajat(baca('Latitude'), baca('LatitudeRef'));
  const longitude = derajat(baca('Longitude'), baca('LongitudeRef'));
  if (latitude === undefined || longitude === undefined || titikNolSemu(latitude, longitude)) return {};
  return koordinatTerpakai(latitude, longitude) ? { latitude, longitude } : {};
}
