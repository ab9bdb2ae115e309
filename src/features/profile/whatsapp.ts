import { KODE_DITOLAK } from '@/features/auth/lupa-password';
import { normalizeError } from '@/shared/api/client';
import { pesanTindakan } from '@/shared/auth/tanya-password';

import type { WaStatus } from './api';
import type { IsiBaris } from './aturan';

const angkaDari = (nomor: string) => nomor.replace(/\D/g, '');

/** Whether two writings of a number mean the same one: "0812…" and "+62 812…". */
const nomorSama = (a: string, b: string) => {
  const [satu, lain] = [a, b].map((nomor) => angkaDari(nomor).replace(/^(62|0)+/, ''));
  return satu !== '' && satu === lain;
};

/** Whether the server sends its codes to this number already. */
export const nomorAktif = (status: WaStatus | null, nomor: string): boolean =>
  status?.waVerified === true && nomorSama(status.noWa ?? '', nomor);

/** Only the count of digits is checked here. */
export function nomorSah(nomor: string): boolean {
  const jumlah = angkaDari(nomor).length;
  return jumlah >= 10 && jumlah <= 15;
}

export function samarkanNomor(nomor: string): string {
  const angka = angkaDari(nomor);
  return angka.length < 6 ? nomor : `+${angka.slice(0, 4)}••••${angka.slice(-4)}`;
}

export function barisWhatsApp(status: WaStatus | null): IsiBaris {
  const desc = status?.noWa ? samarkanNomor(status.noWa) : 'Wajib untuk reset password kalau lupa';
  if (!status) return { desc, tanda: null };
  if (status.waVerified) return { desc, tanda: { label: 'Terverifikasi', ok: true } };
  return { desc, tanda: { label: status.noWa ? 'Verifikasi' : 'Atur sekarang', ok: false } };
}

export function friendlyWaError(failure: unknown): string {
  const { status, message, isNetworkError } = normalizeError(failure);
  // First, because the app's own text for a timeout has "terlalu" in it and is no reason to wait for an hour.
  if (isNetworkError) return 'Koneksi bermasalah, coba lagi.';
  if (status === 429 || /too many|terlalu/i.test(message)) {
    return 'Terlalu banyak permintaan OTP. Coba lagi 1 jam kemudian.';
  }
  if (status === 503 || /gateway/i.test(message)) return 'Gateway WhatsApp belum siap. Hubungi admin.';
  if (status === 400 && /nomor/i.test(message)) return 'Nomor tidak valid. Cek format nomor.';
  return pesanTindakan(failure) || 'Terjadi kesalahan, coba lagi.';
}

export function pesanGagalVerifikasi(failure: unknown): string {
  // Only as a word of its own: "Kesalahan di server" says nothing about the code.
  return /\bsalah|invalid|expired/i.test(normalizeError(failure).message) ? KODE_DITOLAK : friendlyWaError(failure);
}
