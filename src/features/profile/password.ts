import { hasilTakPasti, normalizeError } from '@/shared/api/client';
import { isRefusedByPage } from '@/shared/api/http';
import { authApi } from '@/shared/auth/auth-api';
import { cacheCredential, forgetOldPassword, signInNameOf } from '@/shared/auth/offline-auth';
import { makeVerifier } from '@/shared/auth/password-verifier';
import { useAuth } from '@/shared/auth/store';
import { kurangPassword, SESI_MENYAMBUNG, tanyakanPassword } from '@/shared/auth/tanya-password';

export interface IsianPassword {
  saatIni: string;
  baru: string;
  konfirmasi: string;
}

/** The first rule that the three fields break, or null when they can be saved. */
export function periksaPassword({ saatIni, baru, konfirmasi }: IsianPassword): string | null {
  if (saatIni === '') return 'Password saat ini wajib diisi';
  if (baru.length < 8) return 'Password baru minimal 8 karakter';
  if (baru === saatIni) return 'Password baru harus berbeda dari saat ini';
  return konfirmasi === baru ? null : 'Konfirmasi tidak cocok';
}

export const LABEL_KEKUATAN = ['Sangat lemah', 'Lemah', 'Cukup', 'Kuat', 'Sangat kuat'] as const;

/** From 0 to 5. It is only shown, and never keeps a password from being saved. */
export function skorPassword(password: string): number {
  return [
    password.length >= 8,
    password.length >= 12,
    /[A-Z]/.test(password) && /[a-z]/.test(password),
    /\d/.test(password),
    /[^A-Za-z\d]/.test(password),
  ].filter(Boolean).length;
}

const MUNGKIN_SUDAH_BERUBAH =
  'Password saat ini salah. Percobaan sebelumnya mungkin sudah tersimpan: password baru Anda mungkin sudah berlaku.';

/** Whose last change had no answer, so that the server may have taken the new password. */
let takTerjawab: string | null = null;

export function pesanGagalPassword(failure: unknown): string {
  const { status, message, isNetworkError } = normalizeError(failure);
  if (isNetworkError || isRefusedByPage(failure)) return 'Koneksi bermasalah, coba lagi.';
  if (status === 401 || /invalid|wrong/i.test(message)) {
    return takTerjawab !== null && takTerjawab === useAuth.getState().user?.id
      ? MUNGKIN_SUDAH_BERUBAH
      : 'Password saat ini salah.';
  }
  return message || 'Gagal mengubah password.';
}

/** Changes the password at the server, and then the one that lets this user in without a network. */
export async function gantiPassword(currentPassword: string, newPassword: string): Promise<void> {
  const { user, sesiServer } = useAuth.getState();
  // The server refuses a request without a session as it refuses a wrong password.
  if (!user || !sesiServer) {
    if (!kurangPassword()) throw new Error(SESI_MENYAMBUNG);
    tanyakanPassword();
    throw new Error('Sesi sedang offline. Sambungkan ke server dulu, lalu coba lagi.');
  }
  // Before the request: whoever closes the app right after it could otherwise not sign in without a signal.
  const verifier = await makeVerifier(newPassword);
  try {
    await authApi.changePassword({ email: await signInNameOf(user), currentPassword, newPassword });
    takTerjawab = null;
  } catch (failure) {
    if (hasilTakPasti(failure)) takTerjawab = user.id;
    throw failure;
  }
  try {
    await forgetOldPassword(user.id);
    // Whoever has signed out meanwhile may have wanted no offline sign-in on this phone.
    if (useAuth.getState().user?.id === user.id) await cacheCredential(user.email, verifier, user);
  } catch {
    // The password has changed all the same. The next sign-in at the server stores it on the phone.
  }
}
