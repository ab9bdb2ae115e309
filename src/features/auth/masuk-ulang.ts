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
