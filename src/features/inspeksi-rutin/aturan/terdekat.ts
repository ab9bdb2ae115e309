import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { haversineDistanceMeters, jarakKeJalurMeter } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { jalurSekitar } from '@/shared/geo/kotak';

/** Segments that a result point may belong to, and those so near that the nearest is chosen by itself. */
export const RADIUS_CALON_METER = 1000;
export const RADIUS_OTOMATIS_METER = 300;
export const MAKS_CALON = 5;
/** A pole farther away isn't where the result was recorded. */
export const AMBANG_DI_LOKASI_METER = 200;

type Titik = Koordinat | null | undefined;
type Jalur = Pick<JtmLine, 'id' | 'coords'>;

export interface CalonSegmen<Satu> {
  line: Satu;
  jarakMeter: number;
}

export interface TiangBerjarak<Tiang> {
  tiang: Tiang;
  /** Null when it can't be measured. */
  jarakMeter: number | null;
}

const terbaca = (titik: Titik): titik is Koordinat =>
  !!titik && Number.isFinite(titik.latitude) && Number.isFinite(titik.longitude);

/** The nearest segments around a point. */
export function urutkanSegmenTerdekat<Satu extends Jalur>(
  titik: Titik,
  lines: readonly Satu[],
  { radiusMeter = RADIUS_CALON_METER, maks = MAKS_CALON } = {},
): CalonSegmen<Satu>[] {
  if (!terbaca(titik)) return [];
  const calon = jalurSekitar(titik, lines, radiusMeter).flatMap((line) => {
    const jarak = jarakKeJalurMeter(titik.latitude, titik.longitude, line.coords);
    return Number.isFinite(jarak) && jarak <= radiusMeter ? [{ line, jarakMeter: Math.round(jarak) }] : [];
  });
  return calon.sort((a, b) => a.jarakMeter - b.jarakMeter || (a.line.id < b.line.id ? -1 : 1)).slice(0, maks);
}

export const pilihSegmenOtomatis = <Satu extends Jalur>(
  titik: Titik,
  lines: readonly Satu[],
): CalonSegmen<Satu> | null =>
  urutkanSegmenTerdekat(titik, lines, { radiusMeter: RADIUS_OTOMATIS_METER, maks: 1 })[0] ?? null;

type Tiang = { latitude?: number | null; longitude?: number | null };

/** All poles, the nearest first. Those that can't be measured keep their order at the end. */
export function urutkanTiangTerdekat<Satu extends Tiang>(titik: Titik, tiang: readonly Satu[]): TiangBerjarak<Satu>[] {
  const berjarak = tiang.map((satu) => {
    const { latitude, longitude } = satu;
    const terukur = terbaca(titik) && typeof latitude === 'number' && typeof longitude === 'number';
    return {
      tiang: satu,
      jarakMeter: terukur ? Math.round(haversineDistanceMeters(titik, { latitude, longitude })) : null,
    };
  });
  const jarak = ({ jarakMeter }: TiangBerjarak<Satu>) => jarakMeter ?? Number.MAX_VALUE;
  return berjarak.sort((a, b) => jarak(a) - jarak(b));
}

export function tiangTerdekat<Satu extends Tiang>(
  titik: Titik,
  tiang: readonly Satu[],
): { tiang: Satu; jarakMeter: number } | null {
  const terdekat = urutkanTiangTerdekat(titik, tiang)[0];
  return terdekat && terdekat.jarakMeter !== null ? { tiang: terdekat.tiang, jarakMeter: terdekat.jarakMeter } : null;
}
