import type { HasilSambungUlang } from '@/shared/auth/store';

/** How long "Nanti" keeps the question for the password away. */
export const JEDA_NANTI_MS = 30 * 60 * 1000;

/** What there is to say to somebody who typed the password; null when the question is settled. */
export const PESAN_SAMBUNG: Record<HasilSambungUlang, string | null> = {
  'sandi-salah': 'Password salah, atau sudah diganti di server.',
  offline: 'Server belum terjangkau. Coba lagi sebentar lagi.',
  'perlu-update': 'Versi aplikasi ini belum mengenali data akun Anda. Perbarui aplikasi lalu coba lagi.',
  berhasil: null,
  'tidak-perlu': null,
};

export const PENJELASAN_SAMBUNG =
  'Aplikasi belum tersambung ke server. Masukkan password sekali lagi supaya laporan dan foto yang tersimpan di HP bisa terkirim. Data Anda tetap aman sampai saat itu.';

/**
 * Stands in its place after a refusal. Whoever signed in months ago may have forgotten his password, and nothing of his is sent
 * without it.
 */
export const LUPA_SAAT_MENYAMBUNG =
  'Lupa password? Kalau tidak yakin nomor WhatsApp Anda sudah terverifikasi, jangan keluar: hubungi admin dulu. Kalau sudah terverifikasi, buka Profil (pengaturan aplikasi ini), ketuk "Keluar dari akun", lalu buat password baru di layar masuk. Laporan dan foto tetap di HP ini.';
