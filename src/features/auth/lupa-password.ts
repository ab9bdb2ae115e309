import { normalizeError } from '@/shared/api/client';
import { isRefusedByPage } from '@/shared/api/http';

export type Langkah = 'identifier' | 'otp' | 'password' | 'done';

export interface IsianReset {
  langkah: Langkah;
  /** An e-mail address, a user name or a phone number. */
  identifier: string;
  kode: string;
  passwordBaru: string;
  konfirmasi: string;
}

export const PANJANG_KODE = 6;

/** Seconds until the code may be sent again. */
export const JEDA_KIRIM_ULANG = 60;

export const KODE_DITOLAK = 'Kode OTP salah atau kadaluarsa. Kirim ulang OTP.';

/** When an earlier try had no answer: the server may have taken the new password then, and with it the code. */
export const KODE_MUNGKIN_TERPAKAI =
  'Kode OTP tidak berlaku lagi. Percobaan sebelumnya mungkin sudah tersimpan: coba masuk dengan password baru Anda dulu.';

/** The code in a typed or pasted text, which may have blanks or words around it. */
export function ambilKode(teks: string): string {
  return teks.replace(/\D/g, '').slice(0, PANJANG_KODE);
}

/** What is still missing before the step's button may do its work. */
export function kekurangan({ langkah, identifier, kode, passwordBaru, konfirmasi }: IsianReset): string | null {
  switch (langkah) {
    case 'identifier':
      return identifier.trim().length < 3 ? 'Email/username/nomor wajib diisi.' : null;
    case 'otp':
      return kode.length < PANJANG_KODE ? 'Kode OTP harus 6 digit.' : null;
    case 'password':
      if (passwordBaru.length < 8) return 'Password baru minimal 8 karakter.';
      return passwordBaru !== konfirmasi ? 'Konfirmasi password tidak cocok.' : null;
    case 'done':
      return null;
    default:
      return langkah satisfies never;
  }
}

export function kodeDitolak(failure: unknown): boolean {
  const { status, message } = normalizeError(failure);
  return status === 400 && /otp|code/i.test(message);
}

export function pesanGagalReset(failure: unknown): string {
  const { status, message, isNetworkError } = normalizeError(failure);
  if (isNetworkError || isRefusedByPage(failure)) return 'Tidak bisa terhubung ke server. Cek koneksi Anda.';
  // "rate" only where a word begins: "Gagal generate OTP" is no reason to wait for an hour.
  if (status === 429 || /\brate|too many/i.test(message)) {
    return 'Terlalu banyak permintaan OTP. Coba lagi 1 jam kemudian.';
  }
  if (status === 404 || /not found|tidak ditemukan/i.test(message)) {
    return 'Akun tidak ditemukan atau tidak punya nomor WhatsApp terdaftar.';
  }
  if (status === 400 && /phone|nomor/i.test(message)) {
    return 'Nomor WhatsApp Anda belum diverifikasi. Hubungi admin untuk registrasi.';
  }
  return message || 'Terjadi kesalahan, coba lagi.';
}
