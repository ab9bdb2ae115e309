import { DAY_MS } from './durasi';

/**
 * Days written "YYYY-MM-DD" in and out, reckoned without any time zone: no phone's setting can move such a day. Days that
 * come from the phone's own clock are in `hari.ts`, and the day of an instant in WITA is in `wita.ts`.
 */

/** Year, month (January is 1) and day. A part that is missing counts as 1970, 1 or 1, so that no text makes a bad date. */
function bagian(tanggal: string): [tahun: number, bulan: number, hari: number] {
  const [tahun, bulan, hari] = tanggal.slice(0, 10).split('-').map(Number);
  return [tahun || 1970, bulan || 1, hari || 1];
}

/** Whole days since 1 January 1970. */
export function nomorHari(tanggal: string): number {
  const [tahun, bulan, hari] = bagian(tanggal);
  return Date.UTC(tahun, bulan - 1, hari) / DAY_MS;
}

const dariNomor = (nomor: number): string => new Date(nomor * DAY_MS).toISOString().slice(0, 10);

export function tambahHari(tanggal: string, hari: number): string {
  return dariNomor(nomorHari(tanggal) + hari);
}

/** How many days `tanggal` lies after `sejak`; negative when it lies before. For times, `hari.ts` takes the earlier first. */
export function selisihHari(tanggal: string, sejak: string): number {
  return nomorHari(tanggal) - nomorHari(sejak);
}

/** The Monday on or before a day. */
export function awalMinggu(tanggal: string): string {
  const sejakSenin = (new Date(nomorHari(tanggal) * DAY_MS).getUTCDay() + 6) % 7;
  return tambahHari(tanggal, -sejakSenin);
}

/** The first day of the month that lies so many months away. */
export function geserBulan(tanggal: string, bulan: number): string {
  const [tahun, bulanIni] = bagian(tanggal);
  return dariNomor(Date.UTC(tahun, bulanIni - 1 + bulan) / DAY_MS);
}

export function awalBulan(tanggal: string): string {
  return geserBulan(tanggal, 0);
}

export function akhirBulan(tanggal: string): string {
  return tambahHari(geserBulan(tanggal, 1), -1);
}

/** The same day so many months away, or the last one of that month when it is shorter. */
export function tambahBulan(tanggal: string, bulan: number): string {
  const awal = geserBulan(tanggal, bulan);
  const terakhir = nomorHari(akhirBulan(awal));
  return dariNomor(Math.min(nomorHari(awal) + bagian(tanggal)[2] - 1, terakhir));
}
