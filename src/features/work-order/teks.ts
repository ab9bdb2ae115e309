import { kmSingkat } from '@/shared/geo/jarak';
import { formatTanggalId } from '@/shared/ui/format-tanggal';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { gabungTeks, rapatkan } from '@/shared/util/teks';
import { ISO_DATE_PATTERN, tulisTanggal, toInstant } from '@/shared/util/wita';

import { isWoTemuan } from './jenis';
import type { WorkOrder } from './rekaman';

type Teks = string | null | undefined;

/** What is to be worked on: the substation, or the place of the finding. */
export function objekWoHp(wo: WorkOrder, pemisah = ' · '): string {
  const objek = isWoTemuan(wo.modul)
    ? wo.segmen?.trim() || gabungTeks(' · ', [wo.penyulang, wo.zona])
    : gabungTeks(pemisah, [wo.kodeGardu, wo.namaGardu]);
  return objek || '-';
}

/** The units and the place in the network in one line. It leaves out repeated names, and what `objekWoHp` shows. */
export function lokasiRingkasWo(wo: WorkOrder): string {
  const kunci = (teks: Teks) => rapatkan(teks).toUpperCase();
  const terpakai = new Set(['', kunci(objekWoHp(wo))]);
  const bagian: string[] = [];
  for (const nama of [wo.up3, wo.ulp, wo.subUlp, wo.penyulang, wo.zona, wo.segmen]) {
    if (nama && !terpakai.has(kunci(nama))) bagian.push(nama.trim());
    terpakai.add(kunci(nama));
  }
  return bagian.join(' · ');
}

const LABEL_AKSI = new Map([
  ['create', 'Dibuat'],
  ['edit', 'Diubah'],
  ['delegate', 'Ditugaskan ulang'],
  ['reject', 'Ditolak'],
  ['cancel', 'Dibatalkan'],
  ['auto_transition', 'Status diperbarui'],
]);

export const labelAksiRiwayat = (action: string): string => LABEL_AKSI.get(action) ?? action;

/** Where a work order on the screen came from: "cache" is its own offline copy, "cache-daftar" its row of a list. */
export type SumberDetailWo = 'server' | 'cache' | 'cache-daftar' | 'tidak-ada';

export function keteranganSumberDetailWo(sumber: SumberDetailWo): string | null {
  if (sumber === 'server' || sumber === 'tidak-ada') return null;
  return sumber === 'cache-daftar'
    ? 'Data tersimpan di HP (belum diperbarui) dari daftar — laporan tertaut & riwayat belum tersedia.'
    : 'Data tersimpan di HP (belum diperbarui) — bisa berbeda dengan data terbaru di server.';
}

/** "2025-02-05" as "5 Feb 2025". A text that is no day comes back as it is. */
export function formatTenggat(tenggat: Teks): string | null {
  if (!tenggat || !ISO_DATE_PATTERN.test(tenggat)) return tenggat || null;
  return tulisTanggal(tenggat, { paksa: true });
}

/** A note on one line, of at most so many characters. */
export function potongCatatan(catatan: Teks, maks = 110): string {
  const teks = rapatkan(catatan);
  return teks.length > maks ? `${teks.slice(0, maks - 1).trimEnd()}…` : teks;
}

/** "5 mnt lalu", "kemarin"; after a week the day on the phone's calendar. */
export function waktuRelatif(instant: Teks, sekarang: number): string | null {
  const saat = toInstant(instant || NaN);
  const lewatMs = sekarang - saat.getTime();
  if (Number.isNaN(lewatMs)) return null;
  if (lewatMs < MINUTE_MS) return 'baru saja';
  if (lewatMs < HOUR_MS) return `${Math.floor(lewatMs / MINUTE_MS)} mnt lalu`;
  if (lewatMs < DAY_MS) return `${Math.floor(lewatMs / HOUR_MS)} jam lalu`;
  if (lewatMs < 2 * DAY_MS) return 'kemarin';
  if (lewatMs < 7 * DAY_MS) return `${Math.floor(lewatMs / DAY_MS)} hr lalu`;
  // Unlike elsewhere, the first nine days of a month have two digits here.
  return formatTanggalId(saat).padStart(11, '0');
}

/** "990 m", "1,2 km", "12 km". */
export function formatJarakWo(meter: number | null | undefined): string {
  if (typeof meter !== 'number' || !Number.isFinite(meter) || meter < 0) return '';
  if (meter < 1000) return `${Math.round(meter / 10) * 10} m`;
  return kmSingkat(meter);
}
