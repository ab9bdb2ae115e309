import { HttpError } from '@/shared/api/http';
import { formatUkuran } from '@/shared/util/ukuran-berkas';

import { barisPengingat, barisPeta, barisSiapOffline, inisial, teksModeRingan, teksUnit } from './aturan';
import { periksaPassword, pesanGagalPassword, skorPassword } from './password';
import { barisWhatsApp, friendlyWaError, nomorSah, pesanGagalVerifikasi, samarkanNomor } from './whatsapp';

const permintaan = { method: 'POST', path: '/api/x', headers: new Headers() };
const ditolak = (status: number, error: string) => new HttpError('HTTP', permintaan, { status, data: { error } });
const habisWaktu = new HttpError('Server terlalu lama menjawab. Coba lagi.', permintaan);

test('the header shows two initials and the units that are known', () => {
  expect(['  wayan  Adi Saputra ', 'Sari', ' '].map(inisial)).toEqual(['WA', 'S', '—']);
  expect([{ up3: 'A', ulp: 'B' }, { ulp: 'B' }, {}].map(teksUnit)).toEqual(['UP3 A · ULP B', 'ULP B', '']);
});

test('the light mode says what the phone would get by itself', () => {
  expect(teksModeRingan({ pilihan: 'mati', ram: 4.5e9, otomatis: true })).toMatch(
    / — diatur manual · otomatis: nyala \(RAM 4,5 GB\)$/,
  );
  expect(teksModeRingan({ pilihan: 'otomatis', ram: null, otomatis: false })).toMatch(
    / — otomatis \(RAM tidak terbaca\)$/,
  );
});

test('sizes change their unit at 1024', () => {
  expect([1023, 1536, 1048576, 1073741824].map(formatUkuran)).toEqual(['1023 B', '1.5 KB', '1.0 MB', '1.00 GB']);
});

test.each([
  [{ isReady: true, local: { label: 'Kota' }, server: null }, 'Tersimpan · Kota', 'Tersimpan'],
  [{ isReady: false, local: { label: 'Kota' }, server: undefined }, 'Memuat…', 'Tersimpan'],
  [{ isReady: true, local: null, server: { sizeBytes: 1024 } }, 'Belum diunduh · 1.0 KB', 'Unduh'],
  [
    { isReady: true, local: { label: 'Kota' }, isUnitLain: true, server: { sizeBytes: 1024 } },
    'Belum diunduh · 1.0 KB',
    'Unduh',
  ],
  [{ isReady: true, local: null, server: null }, 'Belum ada paket peta untuk wilayah ini', undefined],
])('the row of the offline map, for %j', (status, desc, tanda) => {
  const baris = barisPeta({ isUnitLain: false, ...status });
  expect([baris.desc, baris.tanda?.label]).toEqual([desc, tanda]);
});

describe('a new password', () => {
  test.each([
    ['', 'pendek', '', 'Password saat ini wajib diisi'],
    ['lama', '1234567', '1234567', 'Password baru minimal 8 karakter'],
    ['12345678', '12345678', '12345678', 'Password baru harus berbeda dari saat ini'],
    ['lama', '12345678', '12345678 ', 'Konfirmasi tidak cocok'],
    ['lama', '1234567 ', '1234567 ', null],
  ])('after %j, typed as %j and %j', (saatIni, baru, konfirmasi, pesan) => {
    expect(periksaPassword({ saatIni, baru, konfirmasi })).toBe(pesan);
  });

  test('scores by its length and its kinds of characters', () => {
    expect(['abcdefg', 'ABCDEFGH', 'Abcdefg1', 'Abcdefghij1!'].map(skorPassword)).toEqual([0, 1, 3, 5]);
  });

  test.each([
    [ditolak(401, 'x'), 'Password saat ini salah.'],
    [ditolak(400, 'INVALID password'), 'Password saat ini salah.'],
    [habisWaktu, 'Koneksi bermasalah, coba lagi.'],
    [ditolak(400, 'Terlalu umum'), 'Terlalu umum'],
    [ditolak(400, ''), 'Gagal mengubah password.'],
  ])('is refused with a reason, case %#', (failure, pesan) => expect(pesanGagalPassword(failure)).toBe(pesan));
});

describe('a WhatsApp number', () => {
  test('counts only its digits, and is shown masked', () => {
    const nomor = ['0812-3456-7', '+62 812-34567', '0'.repeat(15), '0'.repeat(16)];
    expect(nomor.map(nomorSah)).toEqual([false, true, true, false]);
    expect(['62812-3456-7890', '123456', '1-2345'].map(samarkanNomor)).toEqual([
      '+6281••••7890',
      '+1234••••3456',
      '1-2345',
    ]);
  });

  test('has a mark once its status is known', () => {
    const status = (noWa: string | null, waVerified: boolean) => ({ noWa, waVerified, gatewayReady: true });
    const semua = [null, status(null, false), status('081234567890', false), status('081234567890', true)];
    expect(semua.map((satu) => barisWhatsApp(satu).tanda?.label)).toEqual([
      undefined,
      'Atur sekarang',
      'Verifikasi',
      'Terverifikasi',
    ]);
  });

  test.each([
    [ditolak(429, 'x'), /^Terlalu banyak/, /^Terlalu banyak/],
    [ditolak(500, 'Gateway down'), /belum siap/, /belum siap/],
    [ditolak(400, 'Nomor salah'), /^Nomor tidak valid/, /^Kode OTP salah/],
    [ditolak(429, 'code expired'), /^Terlalu banyak/, /^Kode OTP salah/],
    [ditolak(500, 'Kesalahan di server'), /^Kesalahan di server$/, /^Kesalahan di server$/],
    [habisWaktu, /^Koneksi bermasalah/, /^Koneksi bermasalah/],
  ])('is refused with a reason, when a code is asked for and when it is typed, case %#', (failure, minta, ketik) => {
    expect(friendlyWaError(failure)).toMatch(minta);
    expect(pesanGagalVerifikasi(failure)).toMatch(ketik);
  });
});

test.each([
  ['eksekutor', true, 'Aktif', /13\.00$/],
  ['inspeksi', true, 'Aktif', /16\.00$/],
  ['inspeksi', false, 'Izinkan', /^Izin notifikasi belum diberikan/],
  ['eksekutor', null, undefined, /^Browser/],
] as const)('the reminders of %s with the permission %j', (jenis, izin, tanda, desc) => {
  const baris = barisPengingat(jenis, izin);
  expect([baris.tanda?.label, baris.desc]).toEqual([tanda, expect.stringMatching(desc)]);
});

test.each([
  [null, undefined],
  [{ tersimpan: 0, total: 0 }, undefined],
  [{ tersimpan: 2, total: 3 }, 'Sebagian'],
  [{ tersimpan: 3, total: 3 }, 'Siap'],
])('tasks on the phone: %j', (ringkas, tanda) => {
  expect(barisSiapOffline(ringkas).tanda?.label).toBe(tanda);
});
