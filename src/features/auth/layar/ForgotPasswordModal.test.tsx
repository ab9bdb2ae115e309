import { act, fireEvent, screen, userEvent } from '@testing-library/react-native';
import { Modal } from 'react-native';

import { isAppHeld } from '@/platform/page-leave/held';
import { HttpError } from '@/shared/api/http';
import { authApi } from '@/shared/auth/auth-api';
import { cacheCredential, daftarAkunTersimpan } from '@/shared/auth/offline-auth';
import { renderPiece } from '@/testing/render';
import { testUser } from '@/testing/sign-in';

import { ForgotPasswordModal } from './ForgotPasswordModal';

const request = { method: 'POST', path: '/api/auth/wa/forgot-password/verify', headers: new Headers() };

const startOtp = jest.spyOn(authApi.forgotPasswordWa, 'startOtp');
const verifyAndReset = jest.spyOn(authApi.forgotPasswordWa, 'verifyAndReset');
const onClose = jest.fn();

const lembar = (visible: boolean) => <ForgotPasswordModal visible={visible} initialEmail="joko" onClose={onClose} />;
const kolom = (label: string) => screen.getByLabelText(label);
const tombol = (name: string | RegExp) => screen.getByRole('button', { name });

function buka() {
  renderPiece(lembar(true));
  const { type, press, paste } = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
  return { type, paste, tekan: (name: string) => press(tombol(name)) };
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  startOtp.mockResolvedValue({ maskedPhone: '0812****0010' });
  verifyAndReset.mockResolvedValue();
});

test('a code can be sent again after a minute, which clears the old one', async () => {
  const { paste, tekan } = buka();
  await tekan('Kirim Kode OTP');
  expect(tombol('Kirim ulang (60s)')).toBeDisabled();
  await paste(kolom('KODE OTP'), '123 456');
  expect(kolom('KODE OTP')).toHaveDisplayValue('123456');

  act(() => jest.advanceTimersByTime(1000));
  expect(tombol('Kirim ulang (59s)')).toBeDisabled();
  // Reading the code in WhatsApp: time goes on without this app.
  jest.setSystemTime(Date.now() + 60_000);
  act(() => jest.advanceTimersByTime(1000));

  startOtp.mockResolvedValue({});
  await tekan('Kirim ulang');
  expect(startOtp.mock.calls).toEqual([['joko'], ['joko']]);
  expect(kolom('KODE OTP')).toHaveDisplayValue('');
  expect(screen.getByText('0812****0010')).toBeOnTheScreen();
});

test('a code for another account starts with an empty field', async () => {
  const { paste, tekan } = buka();
  await tekan('Kirim Kode OTP');
  await paste(kolom('KODE OTP'), '123456');
  await tekan('Ganti nomor / email');
  await tekan('Kirim Kode OTP');
  expect(kolom('KODE OTP')).toHaveDisplayValue('');
});

test('who already has a code enters it without asking for another', async () => {
  const { paste, tekan } = buka();
  await tekan('Sudah punya kode');
  await paste(kolom('KODE OTP'), '123456');
  await tekan('Verifikasi & Lanjut');
  await paste(kolom('PASSWORD BARU'), 'sandi-baru');
  await paste(kolom('KONFIRMASI PASSWORD'), 'sandi-baru');
  await tekan('Simpan Password Baru');
  expect(verifyAndReset).toHaveBeenCalledWith({ identifier: 'joko', otp: '123456', newPassword: 'sandi-baru' });
  expect(startOtp).not.toHaveBeenCalled();
});

test('a refused code leads back to it and keeps the new password; after the reset the old one is forgotten', async () => {
  await cacheCredential('joko', 'sandi-lama', testUser());
  const { type, tekan } = buka();
  await tekan('Kirim Kode OTP');
  await type(kolom('KODE OTP'), '123456');
  await tekan('Verifikasi & Lanjut');
  await type(kolom('PASSWORD BARU'), 'sandi-baru');
  await type(kolom('KONFIRMASI PASSWORD'), 'sandi-baru');
  verifyAndReset.mockRejectedValueOnce(new HttpError('', request, { status: 400, data: { error: 'OTP salah' } }));
  await tekan('Simpan Password Baru');
  expect(screen.getByRole('alert')).toHaveTextContent('Kode OTP salah atau kadaluarsa. Kirim ulang OTP.');
  expect(await daftarAkunTersimpan()).toHaveLength(1);

  // The answer was lost, so the code may be used up because the password has changed.
  verifyAndReset.mockRejectedValueOnce(new HttpError('', request));
  await tekan('Verifikasi & Lanjut');
  await tekan('Simpan Password Baru');
  verifyAndReset.mockRejectedValueOnce(new HttpError('', request, { status: 400, data: { error: 'OTP salah' } }));
  await tekan('Simpan Password Baru');
  expect(screen.getByRole('alert')).toHaveTextContent(/coba masuk dengan password baru/);

  await tekan('Verifikasi & Lanjut');
  await tekan('Simpan Password Baru');
  expect(verifyAndReset).toHaveBeenLastCalledWith({ identifier: 'joko', otp: '123456', newPassword: 'sandi-baru' });
  expect(screen.getByText('Password diperbarui')).toBeOnTheScreen();
  expect(await daftarAkunTersimpan()).toEqual([]);
});

test('only "Batal" closes it while there is a code: the way back or a tap beside it would cost that', async () => {
  const { paste, tekan } = buka();
  const keluar = () => fireEvent(screen.UNSAFE_getByType(Modal), 'requestClose');
  await tekan('Kirim Kode OTP');
  keluar();
  await paste(kolom('KODE OTP'), '123456');
  await tekan('Verifikasi & Lanjut');
  keluar();
  expect([isAppHeld(), onClose.mock.calls.length]).toEqual([true, 0]);
  await tekan('Batal');
  expect(onClose).toHaveBeenCalledTimes(1);
  screen.rerender(lembar(false));
  expect(isAppHeld()).toBe(false);
});

test('stays open while a request runs, and starts afresh when it is opened again', async () => {
  const { tekan } = buka();
  let jawab = (_: { maskedPhone?: string }) => {};
  startOtp.mockReturnValue(new Promise((resolve) => (jawab = resolve)));
  await tekan('Kirim Kode OTP');
  await tekan('Batal');
  expect(onClose).not.toHaveBeenCalled();

  jawab({});
  await act(async () => {});
  expect(screen.getByText('nomor WhatsApp Anda')).toBeOnTheScreen();
  await tekan('Batal');
  expect(onClose).toHaveBeenCalled();

  screen.rerender(lembar(false));
  screen.rerender(lembar(true));
  expect(kolom('EMAIL / USERNAME')).toHaveDisplayValue('joko');
});
