import { DAY_MS, HOUR_MS, MINUTE_MS } from './durasi';

/**
 * A number counts milliseconds since 1970. A text with a time but no zone is a clock time in WITA, whatever the phone is
 * set to; a date alone is its midnight in UTC.
 */
export type Instant = Date | number | string;

export const ISO_DATE_PATTERN = /^\d{4}-\d{2}-\d{2}$/;

const WEEK_MS = 7 * DAY_MS;
const WITA_MS = 8 * HOUR_MS;

const NAMA_HARI = ['Minggu', 'Senin', 'Selasa', 'Rabu', 'Kamis', 'Jumat', 'Sabtu'];
export const NAMA_BULAN = [
  'Januari',
  'Februari',
  'Maret',
  'April',
  'Mei',
  'Juni',
  'Juli',
  'Agustus',
  'September',
  'Oktober',
  'November',
  'Desember',
];
export const BULAN_PENDEK = NAMA_BULAN.map((nama) => nama.slice(0, 3));

export function toInstant(value: Instant): Date {
  if (value instanceof Date) return value;
  if (typeof value === 'number') return new Date(value);
  const text = value.trim();
  // The phone's engine takes month 13 for the next January.
  if (/^\d{4}-(00|1[3-9]|[2-9]\d)/.test(text)) return new Date(NaN);
  if (!/\d{4}-\d{2}-\d{2}[T ]\d{2}:\d{2}/.test(text)) return new Date(text);
  const iso = text
    .replace(/[+-]\d{2}$/, '$&:00')
    .replace(/([+-]\d{2})(\d{2})$/, '$1:$2')
    .replace(' ', 'T');
  return new Date(/(Z|[+-]\d{2}:\d{2})$/.test(iso) ? iso : `${iso}+08:00`);
}

/** The date and time in WITA. Both are empty for an invalid time. */
function bacaWita(value: Instant): { tanggal: string; jam: string } {
  const shifted = new Date(toInstant(value).valueOf() + WITA_MS);
  const iso = Number.isNaN(shifted.valueOf()) ? '' : shifted.toISOString();
  return { tanggal: iso.slice(0, 10), jam: iso.slice(11, 16) };
}

/**
 * The day that a text begins with, as "5 Mar 2024": every short date of the app is written here. Null for another text. A
 * month that doesn't exist gives null too, or with `paksa` keeps its number.
 */
export function tulisTanggal(teks: string, { paksa = false } = {}): string | null {
  const [, tahun, bulan, hari] = /^(\d{4})-(\d{2})-(\d{2})/.exec(teks) ?? [];
  const nama = BULAN_PENDEK[Number(bulan) - 1] ?? (paksa ? bulan : null);
  return nama ? `${Number(hari)} ${nama} ${tahun}` : null;
}

export function dateStringWita(value: Date | number): string {
  return bacaWita(value).tanggal;
}

/** The day of an instant, "2024-03-05"; empty for an invalid time. */
export function hariWita(value: Instant): string {
  return bacaWita(value).tanggal;
}

/** "14:30"; empty for an invalid time. */
export function jamWita(value: Instant): string {
  return bacaWita(value).jam;
}

export function todayWita(now: Date | number = Date.now()): string {
  return dateStringWita(now);
}

/** How long the day in WITA still lasts. */
export const sisaHariWita = (now = Date.now()): number => DAY_MS - ((now + WITA_MS) % DAY_MS);

export function nowIsoUtc(now: Date | number = Date.now()): string {
  return new Date(now).toISOString();
}

/** "5 Mar 2024", or "5 Mar 2024 14:30". */
export function formatWita(value: Instant, { withTime = false } = {}): string {
  const { tanggal, jam } = bacaWita(value);
  const hari = tulisTanggal(tanggal) ?? '';
  return withTime ? `${hari} ${jam}`.trim() : hari;
}

/** "5 Mar 2024" for a date alone, else "5 Mar 2024 · 14:30"; null when there is nothing to show. */
export function formatDateTime(value: Instant | null | undefined): string | null {
  if (value === null || value === undefined) return null;
  if (typeof value === 'string' && ISO_DATE_PATTERN.test(value.trim())) return tulisTanggal(value.trim());
  const { tanggal, jam } = bacaWita(value);
  return tanggal ? `${tulisTanggal(tanggal)} · ${jam}` : null;
}

/** "Selasa, 5 Maret 2024". A text that doesn't begin with a date comes back as it is. */
export function formatTanggalLengkap(value: Date | string): string {
  const text = typeof value === 'string' ? value : dateStringWita(value);
  const angka = text.split('-').map((bagian) => parseInt(bagian, 10));
  const [tahun, bulan, hari] = angka;
  if (tahun === undefined || bulan === undefined || hari === undefined || angka.some(Number.isNaN)) return text;
  const namaHari = NAMA_HARI[new Date(Date.UTC(tahun, bulan - 1, hari)).getUTCDay()];
  const namaBulan = NAMA_BULAN[bulan - 1];
  return namaBulan ? `${namaHari}, ${hari} ${namaBulan} ${tahun}` : text;
}

/** "baru saja", "5 menit lalu", "kemarin"; after 30 days the date. */
export function relativeTime(value: Instant, now = Date.now()): string {
  const lewatMs = now - toInstant(value).valueOf();
  if (lewatMs < MINUTE_MS) return 'baru saja';
  if (lewatMs < HOUR_MS) return `${Math.floor(lewatMs / MINUTE_MS)} menit lalu`;
  if (lewatMs < DAY_MS) return `${Math.floor(lewatMs / HOUR_MS)} jam lalu`;
  if (lewatMs < 2 * DAY_MS) return 'kemarin';
  if (lewatMs < WEEK_MS) return `${Math.floor(lewatMs / DAY_MS)} hari lalu`;
  if (lewatMs < 30 * DAY_MS) return `${Math.floor(lewatMs / WEEK_MS)} minggu lalu`;
  return formatWita(value);
}
