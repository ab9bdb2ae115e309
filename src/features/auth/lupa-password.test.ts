import { HttpError } from '@/shared/api/http';

import { ambilKode, kekurangan, kodeDitolak, pesanGagalReset } from './lupa-password';

const request = { method: 'POST', path: '/api/auth/wa/forgot-password/start-otp', headers: new Headers() };
const refused = (status: number, message: string) => new HttpError('', request, { status, data: { message } });

const TERLALU_SERING = 'Terlalu banyak permintaan OTP. Coba lagi 1 jam kemudian.';
const TAK_DITEMUKAN = 'Akun tidak ditemukan atau tidak punya nomor WhatsApp terdaftar.';

test.each([
  [refused(429, 'Tunggu dulu'), TERLALU_SERING],
  [refused(400, 'Rate limit exceeded'), TERLALU_SERING],
  [refused(503, 'Too many requests'), TERLALU_SERING],
  [refused(500, 'Gagal generate OTP'), 'Gagal generate OTP'],
  [refused(404, ''), TAK_DITEMUKAN],
  [refused(400, 'User not found'), TAK_DITEMUKAN],
  [refused(400, 'Phone not verified'), 'Nomor WhatsApp Anda belum diverifikasi. Hubungi admin untuk registrasi.'],
  [refused(500, 'Nomor tujuan sibuk'), 'Nomor tujuan sibuk'],
  [new HttpError('timeout', request), 'Tidak bisa terhubung ke server. Cek koneksi Anda.'],
  [refused(500, ''), 'Terjadi kesalahan, coba lagi.'],
])('%p is told as %j', (failure, pesan) => {
  expect(pesanGagalReset(failure)).toBe(pesan);
});

test('only a refusal that speaks of the code sends the user back to it', () => {
  expect(kodeDitolak(refused(400, 'Invalid code'))).toBe(true);
  expect(kodeDitolak(refused(400, 'OTP kadaluarsa'))).toBe(true);
  expect(kodeDitolak(refused(400, 'Password terlalu umum'))).toBe(false);
  expect(kodeDitolak(refused(500, 'OTP service down'))).toBe(false);
});

test.each([
  ['123-456', '123456'],
  ['Kode Anda: 123 456. Berlaku 10 menit.', '123456'],
  ['12a', '12'],
])('of %j the code field keeps %j', (teks, kode) => {
  expect(ambilKode(teks)).toBe(kode);
});

const isian = { identifier: 'budi', kode: '123456', passwordBaru: 'sandi-baru', konfirmasi: 'sandi-baru' };

test.each([
  ['identifier', { identifier: ' ab ' }, 'Email/username/nomor wajib diisi.'],
  ['identifier', { identifier: ' abc ' }, null],
  ['otp', { kode: '12345' }, 'Kode OTP harus 6 digit.'],
  ['otp', {}, null],
  ['password', { passwordBaru: 'pendek', konfirmasi: 'pendek' }, 'Password baru minimal 8 karakter.'],
  ['password', { konfirmasi: 'sandi-lama' }, 'Konfirmasi password tidak cocok.'],
  ['password', {}, null],
] as const)('at the step %j, %j lacks: %j', (langkah, beda, pesan) => {
  expect(kekurangan({ ...isian, langkah, ...beda })).toBe(pesan);
});
