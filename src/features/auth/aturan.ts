/*
 * Turns whatever a sign-in threw into one sentence for the user, from the special cases down to
 * the bare status.
 */
import { normalizeError } from '@/shared/api/client';
import { isRefusedByPage } from '@/shared/api/http';
import { AKUN_NONAKTIF, galatAkunNonaktif } from '@/shared/auth/galat-masuk';
import { galatRuang } from '@/shared/util/penuh';

export function pesanGagalMasuk(failure: unknown): string {
  const { status, message, isNetworkError } = normalizeError(failure);
  // Has to come before the switch: a page that answers 401 would otherwise be told as a wrong
  // password.
  if (isNetworkError || isRefusedByPage(failure)) return 'Tidak bisa terhubung ke server. Cek koneksi internet.';
  // Comes before the general 403, which would show the raw server text.
  if (galatAkunNonaktif(failure)) return AKUN_NONAKTIF;
  switch (status) {
    // Without a status the failure did not come as an HTTP answer, so its own message is shown
    // unless storage is full.
    case undefined:
      return galatRuang(message) ? 'Memori HP penuh. Kosongkan ruang penyimpanan, lalu masuk lagi.' : message;
    case 401:
      return 'Email atau password salah';
    case 403:
      return `[403] ${message}\n\nHubungi admin sistem.`;
    case 429:
      return `Terlalu banyak percobaan. ${message}`;
    default:
      return `[${status}] ${message}`;
  }
}
