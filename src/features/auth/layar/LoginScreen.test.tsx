import { act, screen, userEvent } from '@testing-library/react-native';
import { getAnimatedStyle } from 'react-native-reanimated';

import { felt } from '@/platform/haptics/index.node';
import { authApi } from '@/shared/auth/auth-api';
import { useAuth } from '@/shared/auth/store';
import * as antrean from '@/shared/sync/antrean-akun-lain';
import * as gerak from '@/shared/ui/gerak';
import { renderPiece } from '@/testing/render';

import { LoginScreen } from './LoginScreen';

const SALAH_SANDI = new Error('Tidak bisa masuk tanpa sinyal');

const login = jest.fn<Promise<void>, [string, string]>();
const kolom = (label: string) => screen.getByLabelText(label);
const pengenal = () => kolom('Email atau username');
const password = () => kolom('Password');

async function buka(menunggu: antrean.AntreanAkunLain[] = []) {
  jest.spyOn(antrean, 'hitungAntreanAkunLain').mockResolvedValue(menunggu);
  renderPiece(<LoginScreen />);
  await act(async () => {});
  const tangan = userEvent.setup();
  return { ...tangan, tekan: (tombol: string) => tangan.press(screen.getByRole('button', { name: tombol })) };
}

beforeEach(() => {
  jest.restoreAllMocks();
  jest.useFakeTimers();
  felt.length = 0;
  login.mockReset().mockRejectedValue(SALAH_SANDI);
  useAuth.setState({ login, isLoading: false });
});

test('signs in with what was typed, once, however often the button is pressed', async () => {
  login.mockImplementation(() => {
    useAuth.setState({ isLoading: true });
    return new Promise(() => {});
  });
  const { type, tekan } = await buka();
  await type(pengenal(), 'budi.santoso');
  await type(password(), 'rahasia 12', { submitEditing: true });
  await type(password(), '', { submitEditing: true });
  await tekan('Sedang masuk…');
  expect(login.mock.calls).toEqual([['budi.santoso', 'rahasia 12']]);
});

test('every refused sign-in is told and felt, and what was typed stays', async () => {
  const { type, tekan } = await buka();
  await type(pengenal(), 'budi');
  await type(password(), 'rahasia12');
  await tekan('Masuk');
  await tekan('Masuk');
  expect(screen.getByRole('alert')).toHaveTextContent(SALAH_SANDI.message);
  expect(felt).toEqual(['error', 'error']);
  expect(pengenal()).toHaveDisplayValue('budi');
  expect(password()).toHaveDisplayValue('rahasia12');
});

test.each([true, false])('a refusal shakes the form, but not for who wants less motion: %j', async (dikurangi) => {
  jest.spyOn(gerak, 'useGerakDikurangi').mockReturnValue(dikurangi);
  const { tekan } = await buka();
  await tekan('Masuk');
  act(() => jest.advanceTimersByTime(50));
  const diam = { transform: [{ translateX: 0 }] };
  const form = expect(getAnimatedStyle(screen.getByTestId('form-masuk')));
  if (dikurangi) form.toMatchObject(diam);
  else form.not.toMatchObject(diam);
});

test('an entry that cannot be right never reaches the server, and is felt once', async () => {
  const { type, tekan } = await buka();
  await type(password(), 'pendek');
  await tekan('Masuk');
  await tekan('Masuk');
  expect(screen.getByRole('alert')).toHaveTextContent('email atau username wajib diisi');
  expect(felt).toEqual(['error']);
  expect(login).not.toHaveBeenCalled();
});

test('an account with unsent work is chosen with a tap, if its e-mail is known', async () => {
  const { press } = await buka([
    { userId: '1', nama: 'Siti', email: 'siti@dorirur.id', laporan: 3, foto: 2 },
    { userId: '2', nama: null, email: null, laporan: 1, foto: 0 },
  ]);
  expect(screen.getByRole('button', { name: /Akun tidak dikenal/ })).toBeDisabled();
  await press(screen.getByText('3 laporan · 2 foto'));
  expect(pengenal()).toHaveDisplayValue('siti@dorirur.id');
});

test('who comes back with a new password finds neither the refused one nor its refusal', async () => {
  jest.spyOn(authApi.forgotPasswordWa, 'verifyAndReset').mockResolvedValue();
  const { type, tekan } = await buka();
  await type(pengenal(), 'budi');
  await type(password(), 'sandi-lama');
  await tekan('Masuk');
  await tekan('Lupa password?');
  await tekan('Sudah punya kode');
  await type(kolom('KODE OTP'), '123456');
  await tekan('Verifikasi & Lanjut');
  await type(kolom('PASSWORD BARU'), 'sandi-baru');
  await type(kolom('KONFIRMASI PASSWORD'), 'sandi-baru');
  await tekan('Simpan Password Baru');
  await tekan('Kembali ke Login');
  expect(pengenal()).toHaveDisplayValue('budi');
  expect(password()).toHaveDisplayValue('');
  expect(screen.queryByRole('alert')).toBeNull();
});
