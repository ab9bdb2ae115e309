import { sapaanPadaJam } from '@/features/beranda/aturan';
import type { ItemTugas } from '@/features/work-order/tugas/item';
import { kmSingkat } from '@/shared/geo/jarak';
import { BULAN_PENDEK, hariWita, jamWita, type Instant } from '@/shared/util/wita';

import type { ItemAntrean } from './susun';

/** "14.30"; empty for an invalid time. */
export const jamWitaTitik = (waktu: Instant): string => jamWita(waktu).replace(':', '.');

/** "2024-03-05" as "5 Mar". */
export function tanggalPendek(tanggal: string): string {
  const [, bulan, hari] = tanggal.slice(0, 10).split('-').map(Number);
  return `${hari || ''} ${BULAN_PENDEK[(bulan ?? 0) - 1] ?? ''}`.trim();
}

export function labelDraf(savedAt: Instant | null | undefined): string {
  return `Draf tersimpan ${jamWitaTitik(savedAt ?? NaN)}`.trim();
}

/** "08.05" for a time of today, else "3 Mar 08.05". Null for what is no time. */
export function waktuBaris(waktu: Instant | null | undefined, hariIni: string): string | null {
  const hari = waktu ? hariWita(waktu) : '';
  if (!waktu || !hari) return null;
  const jam = jamWitaTitik(waktu);
  return hari === hariIni ? jam : `${tanggalPendek(hari)} ${jam}`;
}

export const TANPA_TENGGAT = 'Tanpa tenggat';

/** What the reports on this phone wait for. Nobody who has a signal is told to look for one. */
export type Ditunggu = 'sinyal' | 'password';

/** When a report that was just saved will reach the server. */
export const TERKIRIM_NANTI: Readonly<Record<Ditunggu, string>> = {
  sinyal: 'Terkirim otomatis saat ada sinyal',
  password: 'Terkirim setelah password diisi',
};

/** What the user is told about the state of a task. */
export function labelKeadaan(item: ItemAntrean, ditunggu: Ditunggu = 'sinyal'): string {
  const { kelas, tugas, hariTerlambat, umurHari, gagal, draf } = item;
  switch (kelas) {
    case 'draf':
      return labelDraf(draf?.savedAt);
    case 'antre':
      return gagal ? 'Gagal terkirim — buka antrean' : `Tersimpan · menunggu ${ditunggu}`;
    case 'dikerjakan':
      return tugas.statusTampil === 'DIKEMBALIKAN' ? 'Dikembalikan TL — perbaiki' : 'Sedang dikerjakan';
    case 'terlambat':
      return hariTerlambat === null ? 'Terlambat' : `Terlambat ${hariTerlambat} hari`;
    case 'hariIni':
      return 'Tenggat hari ini';
    case 'temuanOpen':
      if (umurHari === null) return 'Temuan open';
      return umurHari === 0 ? 'Temuan open · hari ini' : `Temuan open · ${umurHari} hari`;
    case 'lainnya':
      return tugas.tenggat ? `Tenggat ${tanggalPendek(tugas.tenggat)}` : TANPA_TENGGAT;
    default:
      return kelas satisfies never;
  }
}

export function judulTugas({ jenisLabel, objek }: ItemTugas): string {
  const teks = objek.trim();
  return teks && teks !== '-' ? `${jenisLabel} · ${teks}` : jenisLabel;
}

/** "999 m", "1,2 km", "12 km". */
export function formatJarak(meter: number | null | undefined): string | null {
  if (typeof meter !== 'number' || !Number.isFinite(meter)) return null;
  if (meter < 1000) return `${Math.round(meter)} m`;
  return kmSingkat(meter);
}

/** @public The app itself doesn't call it. */
export const sapaan = (waktu: number): string => sapaanPadaJam(Number(jamWita(waktu).slice(0, 2)));
