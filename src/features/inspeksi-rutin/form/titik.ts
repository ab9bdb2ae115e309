import type { PickedPhoto } from '@/shared/foto/picked-photo';
import type { Koordinat } from '@/shared/geo/koordinat';
import type { OcrConfidence } from '@/shared/ocr/types';

import { bolehTimpaDariFoto, type TitikSusulan } from '../aturan/susulan';

/** The phone's position, that of the photo, its stamp, the map, or the stored point of the result being corrected. */
export type SumberTitik = 'GPS' | 'FOTO' | 'OCR' | 'PETA' | 'TERSIMPAN';

export interface LokasiHasil extends Koordinat {
  sumber: SumberTitik;
  /** Metres. */
  accuracy: number | null;
  /** How sure the reader of the stamp was. */
  keyakinan?: OcrConfidence | null;
}

/** How the last reading of a photo's stamp goes, or went. */
export interface StatusBacaStempel {
  state: 'running' | 'success' | 'failed';
  message: string;
}

/** The result's point, and what may still change it by itself. */
export interface KeadaanTitik {
  lokasi: LokasiHasil | null;
  bacaan: StatusBacaStempel | null;
  /** Identifies the reading that runs. What any other one brings comes too late. */
  membaca: number | null;
  /** "GPS Saat Ini" was pressed: the next position replaces any point. */
  tungguGps: boolean;
}

export const TANPA_TITIK: KeadaanTitik = { lokasi: null, bacaan: null, membaca: null, tungguGps: false };

type Posisi = Koordinat & { accuracy?: number | null };
type FotoBertitik = Pick<PickedPhoto, 'source' | 'latitude' | 'longitude' | 'accuracy'>;

/** Whether a photo from the gallery doesn't tell where it was taken. Only its stamp or somebody who knows the place can. */
export const tanpaTempat = ({ source, latitude }: FotoBertitik): boolean =>
  source === 'gallery' && latitude === undefined;

interface SifatPosisi {
  /** The result's photo comes from elsewhere, so the point doesn't follow the phone by itself. */
  hanyaDiminta?: boolean;
  /** The phone still looks for the position that was asked for. This one may be rough. */
  dicari?: boolean;
  /** The search that was asked for has failed before. This position may be that of another place. */
  terlambat?: boolean;
}

/** What happens to the point while the form is filled in. */
export type AcaraTitik =
  /** The phone has moved, or knows its place better. Null: it no longer knows where it is. */
  | ({ jenis: 'posisi'; posisi: Posisi | null } & SifatPosisi)
  /** "GPS Saat Ini", with the position that is known already. */
  | { jenis: 'gps'; posisi: Posisi | null }
  /** The result has a new photo: `galeri` in a late entry, `kamera` in any other, whose camera also offers the gallery. */
  | { jenis: 'kamera' | 'galeri'; foto: FotoBertitik }
  | { jenis: 'lepas' }
  | { jenis: 'peta'; titik: Koordinat }
  | { jenis: 'baca'; nomor: number; message: string }
  /** `hargaiPeta` leaves a point that was picked on the map. */
  | {
      jenis: 'terbaca';
      nomor: number;
      titik: Koordinat;
      keyakinan?: OcrConfidence;
      message: string;
      hargaiPeta?: boolean;
    }
  | { jenis: 'tak-terbaca'; nomor: number; message: string }
  /** The officer pointed at the stamp. */
  | { jenis: 'ketuk'; titik: Koordinat; keyakinan: OcrConfidence; message: string }
  /** The form is being saved, with the point that it shows. */
  | { jenis: 'simpan' };

const dariGps = ({ latitude, longitude, accuracy = null }: Posisi): LokasiHasil => ({
  latitude,
  longitude,
  accuracy,
  sumber: 'GPS',
});

const dariOcr = ({ latitude, longitude }: Koordinat, keyakinan?: OcrConfidence): LokasiHasil => ({
  latitude,
  longitude,
  accuracy: null,
  sumber: 'OCR',
  ...(keyakinan && { keyakinan }),
});

function dariFoto({ latitude, longitude, accuracy }: FotoBertitik): LokasiHasil | null {
  if (latitude === undefined || longitude === undefined) return null;
  return { latitude, longitude, accuracy: accuracy ?? null, sumber: 'FOTO' };
}

/**
 * What a new photo without a place leaves of the point. The place of an earlier photo says nothing about this one, and where the
 * phone is says nothing about one from the gallery.
 */
function sisaTitik(lokasi: LokasiHasil | null, foto: FotoBertitik): LokasiHasil | null {
  const milikLain: readonly SumberTitik[] = tanpaTempat(foto) ? ['FOTO', 'OCR', 'GPS'] : ['FOTO', 'OCR'];
  return lokasi && milikLain.includes(lokasi.sumber) ? null : lokasi;
}

const dariPeta = (lokasi: LokasiHasil | null) => (bolehTimpaDariFoto(titikSusulan(lokasi)) ? null : lokasi);

/** Each choice ends a reading that still runs, and a wait for the phone's position. */
const dipilih = (lokasi: LokasiHasil | null): KeadaanTitik => ({ ...TANPA_TITIK, lokasi });

/** The point after an event. It is the very same object when nothing changes. */
export function titikSesudah(lama: KeadaanTitik, acara: AcaraTitik): KeadaanTitik {
  const { lokasi, membaca, tungguGps } = lama;
  switch (acara.jenis) {
    case 'posisi': {
      const { posisi, hanyaDiminta, dicari = false, terlambat } = acara;
      const mengikuti = !hanyaDiminta && (lokasi === null || lokasi.sumber === 'GPS');
      if (!posisi) return mengikuti && lokasi ? { ...lama, lokasi: null } : lama;
      const diminta = tungguGps && !terlambat;
      return mengikuti || diminta ? { ...lama, lokasi: dariGps(posisi), tungguGps: diminta && dicari } : lama;
    }
    case 'gps':
      return { ...dipilih(acara.posisi ? dariGps(acara.posisi) : lokasi), tungguGps: true };
    case 'kamera':
      return dipilih(dariFoto(acara.foto) ?? sisaTitik(lokasi, acara.foto));
    case 'galeri':
      return dipilih(dariPeta(lokasi) ?? dariFoto(acara.foto));
    case 'lepas':
      return dipilih(dariPeta(lokasi));
    case 'peta': {
      const { latitude, longitude } = acara.titik;
      return dipilih({ latitude, longitude, accuracy: null, sumber: 'PETA' });
    }
    case 'baca':
      return { ...dipilih(lokasi), membaca: acara.nomor, bacaan: { state: 'running', message: acara.message } };
    case 'terbaca': {
      if (membaca !== acara.nomor) return lama;
      const tetap = acara.hargaiPeta ? dariPeta(lokasi) : null;
      const bacaan = { state: 'success', message: acara.message } as const;
      return { ...lama, lokasi: tetap ?? dariOcr(acara.titik, acara.keyakinan), membaca: null, bacaan };
    }
    case 'tak-terbaca':
      if (membaca !== acara.nomor) return lama;
      return { ...lama, membaca: null, bacaan: { state: 'failed', message: acara.message } };
    case 'ketuk':
      return {
        ...dipilih(dariOcr(acara.titik, acara.keyakinan)),
        bacaan: { state: 'success', message: acara.message },
      };
    case 'simpan':
      if (membaca === null) return tungguGps ? { ...lama, tungguGps: false } : lama;
      return dipilih(lokasi);
    default:
      return acara satisfies never;
  }
}

/** For a map, whose drawing costs much: while the point follows the phone, it moves there in steps of some ten metres. */
export function lokasiPeta(lokasi: LokasiHasil | null): Koordinat | null {
  if (!lokasi) return null;
  const bulat = (derajat: number) => (lokasi.sumber === 'GPS' ? Number(derajat.toFixed(4)) : derajat);
  return { latitude: bulat(lokasi.latitude), longitude: bulat(lokasi.longitude) };
}

const SUMBER_SUSULAN = { FOTO: 'EXIF', OCR: 'OCR', PETA: 'PETA' } as const;

/** The point as a late entry keeps it. The phone's position says nothing about a past patrol. */
export function titikSusulan(lokasi: LokasiHasil | null): TitikSusulan | null {
  if (!lokasi || lokasi.sumber === 'GPS' || lokasi.sumber === 'TERSIMPAN') return null;
  const { latitude, longitude, sumber, keyakinan } = lokasi;
  return { latitude, longitude, sumber: SUMBER_SUSULAN[sumber], ...(sumber === 'OCR' && { keyakinan }) };
}

/** The same in the other direction. A pole's position isn't a point of its own. */
export function titikDariSusulan(titik: TitikSusulan | null): LokasiHasil | null {
  const sumber = (['FOTO', 'OCR', 'PETA'] as const).find((satu) => SUMBER_SUSULAN[satu] === titik?.sumber);
  if (!titik || !sumber) return null;
  const { latitude, longitude, keyakinan } = titik;
  return { latitude, longitude, accuracy: null, sumber, ...(keyakinan && { keyakinan }) };
}
