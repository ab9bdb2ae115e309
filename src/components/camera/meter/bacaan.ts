import { checkAgreement } from '@/shared/ocr/meter';

/** So many of the recent values must agree. */
export const MIN_SEPAKAT = 4;
const DIINGAT = 7;

export interface BacaanMeter {
  /** Oldest first. */
  terakhir: readonly number[];
  /** The reading of the last frame; null when that gave none. */
  tampil: number | null;
  sepakat: number;
  terkunci: number | null;
}

export const BELUM_TERBACA: BacaanMeter = { terakhir: [], tampil: null, sepakat: 0, terkunci: null };

/** A frame without a number clears what is shown, but the earlier values still count. */
export function catatBacaan(bacaan: BacaanMeter, nilai: number | null): BacaanMeter {
  if (nilai === null) return { ...bacaan, tampil: null };
  const terakhir = [...bacaan.terakhir, nilai].slice(-DIINGAT);
  const { locked, value, agreement } = checkAgreement(terakhir, MIN_SEPAKAT);
  return { terakhir, tampil: nilai, sepakat: agreement, terkunci: locked ? value : null };
}

/** What goes to the form with the photo. */
export function nilaiMeter({ terkunci, tampil }: BacaanMeter): number | null {
  return terkunci ?? tampil;
}
