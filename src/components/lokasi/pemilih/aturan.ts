import { haversineDistanceMeters } from '@/shared/geo/jarak';
import type { Koordinat, LatLng, Letak } from '@/shared/geo/koordinat';

export interface AsetPeta extends Letak {
  id: string;
  label: string;
  keterangan: string;
}

/** Assets to which the pin can snap. */
export interface LapisanAset {
  /** What they are, such as "Gardu". */
  jenis: string;
  /** "#" and its digits. */
  warna: string;
  daftar: readonly AsetPeta[];
  onPilih: (id: string) => void;
}

/** The pin snaps to an asset within this many screen pixels. */
export const AMBANG_TEMPEL_PX = 20;

/** A position that comes from the mobile network alone may be kilometres away. The satellites' follows some seconds later. */
const KASAR_METER = 100;

interface Posisi {
  accuracy?: number | null;
}

export const kasar = ({ accuracy }: Posisi): boolean => (accuracy ?? 0) > KASAR_METER;

/** Where the phone is, as a place for the picker to open at. Null where that is known only roughly: the picker then waits for the exact one. */
export const posisiPasti = <Isi extends Posisi>(posisi: Isi | null): Isi | null =>
  posisi && !kasar(posisi) ? posisi : null;

/**
 * Whether an exact position can be the place that was only known roughly. Two times out of three the phone is within the accuracy
 * that Android tells, and nearly always within twice as much. What lies further off is another place.
 */
export const memperjelas = (perkiraan: Koordinat & Posisi, posisi: Koordinat & Posisi): boolean =>
  kasar(perkiraan) && !kasar(posisi) && haversineDistanceMeters(perkiraan, posisi) <= 2 * (perkiraan.accuracy ?? 0);

const KELILING_BUMI_METER = 40_075_016.686;
const METER_PER_DERAJAT_LINTANG = 110_574;
const METER_PER_DERAJAT_BUJUR = 111_320;

const kosinus = (derajat: number) => Math.cos((derajat * Math.PI) / 180);

/** The lines with a vertex near the centre. Asked of every line of the network, hence the cheap test first. */
export function jalurDekat<Jalur extends { coords: readonly LatLng[] }>(
  jalur: readonly Jalur[],
  pusat: Letak | null | undefined,
  radius = 5000,
): Jalur[] {
  if (!pusat || !Number.isFinite(pusat.lat) || !Number.isFinite(pusat.lng)) return [];
  const meterPerBujur = METER_PER_DERAJAT_BUJUR * kosinus(pusat.lat);
  const batasLintang = radius / METER_PER_DERAJAT_LINTANG;
  const batasBujur = meterPerBujur > 0 ? radius / meterPerBujur : 180;
  const dekat = ([lat, lng]: LatLng) => {
    const utara = Math.abs(lat - pusat.lat);
    const timur = Math.abs(lng - pusat.lng);
    if (utara > batasLintang || timur > batasBujur) return false;
    return (utara * METER_PER_DERAJAT_LINTANG) ** 2 + (timur * meterPerBujur) ** 2 <= radius ** 2;
  };
  return jalur.filter(({ coords }) => coords.length >= 2 && coords.some(dekat));
}

/** The metres on the ground that one pixel covers at an app zoom. */
export const meterPerPiksel = (latitude: number, zoom: number): number =>
  (KELILING_BUMI_METER * kosinus(latitude)) / (256 * 2 ** zoom);

export const jarakMeter = (a: Letak, b: Letak): number =>
  haversineDistanceMeters({ latitude: a.lat, longitude: a.lng }, { latitude: b.lat, longitude: b.lng });

interface Tempelan<Aset> {
  aset: Aset;
  jarakM: number;
}

/** The asset nearest to the pin, when it's near enough on the screen to have been meant. */
export function asetTempel<Aset extends Letak>(
  daftar: readonly Aset[],
  titik: Letak,
  zoom: number,
  ambangPx = AMBANG_TEMPEL_PX,
): Tempelan<Aset> | null {
  const batas = ambangPx * meterPerPiksel(titik.lat, zoom);
  let terbaik: Tempelan<Aset> | null = null;
  for (const aset of daftar) {
    const jarakM = jarakMeter(titik, aset);
    if (jarakM <= batas && (!terbaik || jarakM < terbaik.jarakM)) terbaik = { aset, jarakM };
  }
  return terbaik;
}
