import { enamDesimal, titikDiBumi } from '@/components/lokasi/isian-koordinat';
import { allPhotos, isNewPhoto } from '@/shared/form/photos';
import type { Koordinat } from '@/shared/geo/koordinat';
import type { OcrConfidence } from '@/shared/ocr/types';

export const SUMBER_KOORDINAT = ['GPS', 'EXIF', 'OCR', 'MANUAL', 'MAP'] as const;
export type SumberKoordinat = (typeof SUMBER_KOORDINAT)[number];

/** What was read from the stamp on a photo. */
export interface BacaanStempel extends Koordinat {
  score: number;
  confidence?: OcrConfidence;
}

/** The point of a form. */
export interface Titik {
  /** As typed, in decimal degrees. */
  latitude: string;
  longitude: string;
  /** Null for the point that an edited report came with. */
  koordinatSource: SumberKoordinat | null;
  /** The notice about taking the point from a photo. */
  ocrStatus: { state: 'running' | 'success' | 'failed'; message: string } | null;
  ocrTerakhir: BacaanStempel | null;
}

/** What a record may lack of a point: it may have none, and it never tells how one was read. */
export type TitikKurang = 'latitude' | 'longitude' | 'koordinatSource' | 'ocrStatus' | 'ocrTerakhir';

export const TITIK_KOSONG: Titik = {
  latitude: '',
  longitude: '',
  koordinatSource: 'MANUAL',
  ocrStatus: null,
  ocrTerakhir: null,
};

/** The number that a coordinate's text begins with, or null. An empty text is not zero. */
export function angkaKoordinat(teks: string): number | null {
  const angka = parseFloat(teks);
  return Number.isFinite(angka) ? angka : null;
}

/** Whether the user has set the point, or it is the substation's. Any other is that of the phone or of one photo. */
export const titikDitetapkan = ({ koordinatSource }: Pick<Titik, 'koordinatSource'>) =>
  koordinatSource === 'MANUAL' || koordinatSource === 'MAP';

/** The form's point for the stamp of a photo that has no position of its own; see `LapisanFoto`. */
export const titikForm = (titik: Titik) =>
  titikDitetapkan(titik) ? titikDiBumi(angkaKoordinat(titik.latitude), angkaKoordinat(titik.longitude)) : null;

/** Whether a new deciding photo gives the point: there is none, or only that of the phone or of an earlier photo. */
export const titikBebas = ({ latitude, longitude, koordinatSource }: Titik) =>
  (latitude === '' && longitude === '') || (koordinatSource !== null && !titikDitetapkan({ koordinatSource }));

/** How exactly the phone knew the point that the form has from a photo of its camera, in metres. Undefined for any other point. */
export function akurasiFoto({ latitude, longitude, koordinatSource, ...isian }: Titik): number | undefined {
  if (titikDitetapkan({ koordinatSource })) return undefined;
  // Read from the photo's stamp, the same point has only six decimals.
  const sama = (teks: string, derajat = NaN) => enamDesimal(Number(teks)) === enamDesimal(derajat);
  const disini = (foto: Partial<Koordinat>) => sama(latitude, foto.latitude) && sama(longitude, foto.longitude);
  return allPhotos(isian).filter(isNewPhoto).find(disini)?.accuracy;
}

export const titikDari = ({ latitude, longitude }: Koordinat, koordinatSource: SumberKoordinat) => ({
  latitude: String(latitude),
  longitude: String(longitude),
  koordinatSource,
});

export const TANPA_TITIK = { latitude: '', longitude: '', koordinatSource: 'MANUAL' } as const;

/** A point that came from a photo goes with it. The phone's position takes its place. */
export function lepasDariFoto({ koordinatSource }: Titik, posisi: Koordinat | null): Partial<Titik> {
  if (koordinatSource !== 'EXIF' && koordinatSource !== 'OCR') return {};
  return posisi ? titikDari(posisi, 'GPS') : TANPA_TITIK;
}

export const pesanTerbaca = (skor: number, sebelum = 'submit'): string =>
  `OCR berhasil (skor ${skor}) — verifikasi koordinat sebelum ${sebelum}`;

/** For a stamp that gave no point, where the form keeps the one that it has. */
export const TAK_TERBACA = 'Koordinat tidak terbaca dari stempel — koordinat tidak diubah.';

export function pakaiBacaan(bacaan: BacaanStempel, message = pesanTerbaca(bacaan.score)): Partial<Titik> {
  return { ...titikDari(bacaan, 'OCR'), ocrTerakhir: bacaan, ocrStatus: { state: 'success', message } };
}

/** What happened to the photo that decides a form's point. */
export type AcaraFoto =
  | { jenis: 'dihapus' }
  | { jenis: 'kamera' }
  | { jenis: 'exif'; titik: Koordinat }
  /** A gallery photo without a position. Unless the rule answers null, its stamp is read next. */
  | { jenis: 'galeri' }
  | { jenis: 'terbaca'; bacaan: BacaanStempel }
  | { jenis: 'tak-terbaca'; galat: string | null };

/**
 * How a form's point follows its deciding photo. `posisi` is where that was taken, or else where the phone is. Null leaves
 * the point alone.
 */
export type AturanTitik<Isian = Titik> = (
  acara: AcaraFoto,
  isian: Isian,
  posisi: Koordinat | null,
) => Partial<Titik> | null;

/** The usual rule. A form that differs in one event answers that one itself and passes the others on to this. */
export const titikIkutFoto: AturanTitik = (acara, isian, posisi) => {
  switch (acara.jenis) {
    case 'dihapus':
      return lepasDariFoto(isian, posisi);
    case 'kamera':
      return posisi && titikBebas(isian) ? titikDari(posisi, 'GPS') : lepasDariFoto(isian, posisi);
    case 'exif':
      return {
        ...titikDari(acara.titik, 'EXIF'),
        ocrStatus: { state: 'success', message: 'Koordinat dari EXIF foto' },
      };
    case 'galeri':
      return { ocrStatus: { state: 'running', message: 'Membaca koordinat dari foto...' } };
    case 'terbaca':
      return pakaiBacaan(acara.bacaan);
    case 'tak-terbaca': {
      const gagal = (message: string) => ({ ocrStatus: { state: 'failed', message: acara.galat ?? message } as const });
      if (!titikBebas(isian)) return gagal(TAK_TERBACA);
      // A gallery photo may be from anywhere, so where the phone is, or an earlier photo was taken, says nothing about it.
      return { ...TANPA_TITIK, ...gagal('OCR tidak menemukan koordinat. Set manual via GPS / Peta / Ketik.') };
    }
    default:
      return acara satisfies never;
  }
};

/** For a point that is locked, or that only the user changes. */
export const titikTetap: AturanTitik = () => null;
