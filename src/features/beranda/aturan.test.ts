import { keadaanKirim, keadaanSesi, unitKerja } from './aturan';

const kosong = { mutation: 0, foto: 0, fotoHeld: 0, mutationFailed: 0, fotoFailed: 0, milik: 'u1' };

test.each([
  [kosong, 'beres', 'Semua sudah terkirim'],
  [{ ...kosong, mutation: 3, foto: 2 }, 'menunggu', '3 data dan 2 foto menunggu dikirim'],
  [{ ...kosong, foto: 1 }, 'menunggu', '1 foto menunggu dikirim'],
  [{ ...kosong, milik: null }, 'menunggu', 'Memeriksa data di HP ini…'],
  // The counts of whoever used the phone before.
  [{ ...kosong, milik: 'u2' }, 'menunggu', 'Memeriksa data di HP ini…'],
  // A failure is never hidden behind what still waits.
  [{ ...kosong, mutation: 5, mutationFailed: 1 }, 'gagal', '1 data gagal terkirim'],
  [{ ...kosong, mutationFailed: 2, foto: 3, fotoHeld: 3 }, 'gagal', '2 data dan 3 foto gagal terkirim'],
])('%j tells the officer "%s"', (hitungan, jenis, judul) => {
  expect(keadaanKirim('u1', hitungan)).toMatchObject({ jenis, judul });
});

test.each([
  [{ tersambung: true, sesiServer: true, butuhPassword: false }, undefined],
  [{ tersambung: false, sesiServer: true, butuhPassword: false }, 'Tidak ada sinyal'],
  [{ tersambung: true, sesiServer: false, butuhPassword: true }, 'Belum masuk ke server'],
  [{ tersambung: true, sesiServer: false, butuhPassword: false }, 'Menyambung ke server'],
])('%j is told as %j', (sesi, judul) => {
  expect(keadaanSesi(sesi)?.judul).toBe(judul);
});

test('the smallest unit that means something names the place of work', () => {
  expect(unitKerja({ subUlp: 'Sub A', ulp: 'ULP A', up3: 'UP3 A' })).toBe('Sub A');
  expect(unitKerja({ subUlp: null, ulp: 'ALL', up3: 'UP3 A' })).toBe('UP3 A');
  expect(unitKerja({ subUlp: null, ulp: null, up3: null })).toBeNull();
});
