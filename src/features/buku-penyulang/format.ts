import { ZONA_KOSONG } from '@/features/aset-jtm/format';
import { fmtDesimal } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';
import { tulisTanggal } from '@/shared/util/wita';

import type { BukuPenyulang } from './rekaman';

/** "5 Mar", and with the year when it isn't the one that the book is about. */
export function tglPendek(tanggal: string, tahunAcuan?: string): string {
  const teks = tulisTanggal(tanggal, { paksa: true }) ?? tanggal;
  const tahun = tanggal.slice(0, 4);
  return tahunAcuan && tahun !== tahunAcuan ? teks : teks.replace(` ${tahun}`, '');
}

/** The year that a book's dates leave out. */
export const tahunBuku = ({ periode }: Pick<BukuPenyulang, 'periode'>): string => periode.sampai.slice(0, 4);

/** "1 Jan – 15 Jun 2024". */
export function labelPeriodeData(buku: Pick<BukuPenyulang, 'periode'>): string {
  const { dari, sampai } = buku.periode;
  return `${tglPendek(dari, tahunBuku(buku))} – ${tglPendek(sampai)} ${tahunBuku(buku)}`;
}

export const namaZona = (zona: string): string => (zona.trim() ? namaRapi(zona) : ZONA_KOSONG);

/** The name of a zone in a table, where a blank one is "—". */
export const namaBarisZona = ({ zona }: { zona: string }): string => (zona.trim() ? namaRapi(zona) : '—');

export const fmtKm = (meter: number): string => `${fmtDesimal(meter / 1000, 1)} km`;

/** The last day of a month that is written as "2024-02". */
export function akhirBulan(bulan: string): string {
  const [tahun, nomor] = bulan.split('-').map(Number);
  if (!tahun || !nomor) return `${bulan}-28`;
  return `${bulan}-${new Date(Date.UTC(tahun, nomor, 0)).getUTCDate()}`;
}
