/*
 * Turns the place and time of a photo into the texts of its stamp. `barisStempel` fills them from
 * one `StempelFoto` and puts fixed words or an empty string where a measurement is missing, so the
 * painter gets strings and never null.
 */
import { formatWita, jamWita } from '@/shared/util/wita';

/** When and where a photo was taken. */
export interface StempelFoto {
  latitude?: number | null;
  longitude?: number | null;
  /** Metres. */
  accuracy?: number | null;
  address?: string | null;
  /** Without it, now. */
  timestamp?: Date | number | null;
}

export interface BarisStempel {
  waktu: string;
  /** Empty when there is no such line. */
  alamat: string;
  koordinat: string;
  merek: string;
}

const MEREK_STEMPEL = '@dorirur';

/**
 * Refuses NaN and infinity as well as null, so the `toFixed` calls below never print "NaN".
 */
const terukur = (nilai: number | null | undefined): nilai is number => Number.isFinite(nilai);

/** "7 Agu 2026". */
export const formatDateWita = (waktu: Date | number): string => formatWita(waktu);

/** "09:05 WITA". */
export const formatTimeWita = (waktu: Date | number): string => `${jamWita(waktu)} WITA`;

export function teksKoordinat({ latitude, longitude }: StempelFoto): string {
  return terukur(latitude) && terukur(longitude)
    ? `${latitude.toFixed(6)}, ${longitude.toFixed(6)}`
    : 'GPS tidak tersedia';
}

/** "±4.5 m"; empty when it isn't known. */
export function teksAkurasi(accuracy: number | null | undefined): string {
  return terukur(accuracy) ? `±${accuracy.toFixed(1)} m` : '';
}

export function barisStempel(isi: StempelFoto): BarisStempel {
  // `??` replaces only null and undefined. A timestamp of 0 stays, and below, an empty `address`
  // stays empty instead of becoming "Alamat tidak tersedia".
  const waktu = isi.timestamp ?? Date.now();
  return {
    waktu: `${formatDateWita(waktu)}  ${formatTimeWita(waktu)}`,
    alamat: isi.address ?? (terukur(isi.latitude) ? 'Alamat tidak tersedia' : ''),
    koordinat: [teksKoordinat(isi), teksAkurasi(isi.accuracy)].filter(Boolean).join('  '),
    merek: MEREK_STEMPEL,
  };
}
