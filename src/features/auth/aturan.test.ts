/*
 * Pins down which sentence the user reads for each kind of failed sign-in. Every row is one
 * failure, passed straight to pesanGagalMasuk.
 */
import { HttpError } from '@/shared/api/http';

import { pesanGagalMasuk } from './aturan';

const request = { method: 'POST', path: '/api/auth/sign-in/email', headers: new Headers() };
/**
 * The error's own message is left empty, so any server text in an expected sentence must have come
 * from the body.
 */
const refused = (status: number, message: string) => new HttpError('', request, { status, data: { message } });
/**
 * A 401 that came as a page instead of an API answer. It must be told as a connection problem, not
 * as a wrong password.
 */
const publicWifi = new HttpError('', request, { status: 401, data: undefined, isPage: true });

test.each([
  [new HttpError('timeout', request), 'Tidak bisa terhubung ke server. Cek koneksi internet.'],
  [publicWifi, 'Tidak bisa terhubung ke server. Cek koneksi internet.'],
  [refused(401, 'Invalid credentials'), 'Email atau password salah'],
  [refused(403, 'Account inactive'), 'Akun Anda dinonaktifkan. Hubungi admin sistem.'],
  [refused(403, 'Perangkat diblokir'), '[403] Perangkat diblokir\n\nHubungi admin sistem.'],
  [refused(429, 'Coba lagi 5 menit lagi.'), 'Terlalu banyak percobaan. Coba lagi 5 menit lagi.'],
  [refused(422, 'Isian ditolak'), '[422] Isian ditolak'],
  [new Error('ENOSPC: no space left on device'), 'Memori HP penuh. Kosongkan ruang penyimpanan, lalu masuk lagi.'],
  [new Error('Login offline sudah kedaluwarsa.'), 'Login offline sudah kedaluwarsa.'],
])('%p is told as %j', (failure, message) => {
  expect(pesanGagalMasuk(failure)).toBe(message);
});
