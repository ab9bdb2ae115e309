import { HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { nomorHari } from '@/shared/util/hari-teks';
import { dateStringWita, formatTanggalLengkap, hariWita, jamWita, toInstant } from '@/shared/util/wita';

import type { NotifikasiItem } from './rekaman';

const LABEL_KATEGORI = new Map([
  ['work_order', 'Work Order'],
  ['laporan', 'Laporan'],
  ['temuan', 'Temuan'],
  ['update_aplikasi', 'Update aplikasi'],
  ['siaran', 'Pengumuman'],
  ['terjadwal', 'Terjadwal'],
  ['rencana', 'Rencana Kerja'],
]);

export const labelKategori = (kategori: string): string => LABEL_KATEGORI.get(kategori) ?? 'Notifikasi';

export const batasiAngka = (jumlah: number, batas = 99): string => (jumlah > batas ? `${batas}+` : String(jumlah));

/** Both days are written "YYYY-MM-DD". */
export function judulHari(hari: string, hariIni: string): string {
  if (hari === '') return 'Tanpa tanggal';
  if (hari === hariIni) return 'Hari ini';
  return nomorHari(hariIni) - nomorHari(hari) === 1 ? 'Kemarin' : formatTanggalLengkap(hari);
}

/** How long ago for today's notices, and else the time of day: the day stands in the heading above. */
export function waktuBaris(createdAt: string, sekarang: number): string {
  if (hariWita(createdAt) !== dateStringWita(sekarang)) return jamWita(createdAt);
  const lalu = sekarang - toInstant(createdAt).getTime();
  if (lalu < MINUTE_MS) return 'baru saja';
  return lalu < HOUR_MS ? `${Math.floor(lalu / MINUTE_MS)} menit lalu` : `${Math.floor(lalu / HOUR_MS)} jam lalu`;
}

/** Splits a title at its last " · ". */
export function pisahJudul(judul: string): { utama: string; label: string | null } {
  const [, utama = '', label = ''] = (/^(.*) · (.*)$/s.exec(judul) ?? []).map((bagian) => bagian.trim());
  return utama && label ? { utama, label } : { utama: judul, label: null };
}

/** Tames words that are all capitals. Those of up to three letters are taken for abbreviations, and stay. */
export function rapikanHurufBesar(teks: string): string {
  return teks.replace(/\S+/g, (kata) =>
    /^[A-Z]{4,}$/.test(kata.replace(/[.,;:()'"]/g, '')) ? kata.charAt(0) + kata.slice(1).toLowerCase() : kata,
  );
}

/** The texts of a notice as its row shows them. */
export function teksNotif({ judul, isi, kategori }: NotifikasiItem): { utama: string; label: string; isi: string } {
  const { utama, label } = pisahJudul(judul);
  return { utama: rapikanHurufBesar(utama), label: label ?? labelKategori(kategori), isi: rapikanHurufBesar(isi) };
}
