import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { noticeCenter } from '@/platform/notifications/index.node';
import { resetSharing, testSharing } from '@/platform/sharing/index.node';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { profileApi } from '../api';
import { SettingsScreen } from './SettingsScreen';

beforeEach(async () => {
  await emptyPhone();
  resetSharing();
  signIn({ role: 'TL_ULP' });
});

test('a double tap on the diagnostic report shares it once', async () => {
  renderPiece(<SettingsScreen />);
  const lapor = screen.getByRole('button', { name: /^Laporkan masalah/ });
  for (const _ of [1, 2]) fireEvent.press(lapor);
  await waitFor(() => expect(testSharing.shared).not.toEqual([]));
  await act(() => new Promise((lanjut) => setTimeout(lanjut, 100)));
  expect(testSharing.shared).toHaveLength(1);
});

test('who allows notices in the phone’s settings finds the switch on when he returns', async () => {
  noticeCenter.allowed = false;
  renderPiece(<SettingsScreen />);
  await act(async () => {});
  noticeCenter.allowed = true;
  act(() => setAppState('active'));
  await screen.findByRole('switch', { name: 'Notifikasi sinkron selesai', checked: true });
});

test('the WhatsApp sheet knows the registered number, also when the settings were opened without a signal', async () => {
  const status = jest.spyOn(profileApi.wa, 'status').mockRejectedValueOnce(new Error('Network Error'));
  renderPiece(<SettingsScreen />);
  await act(async () => {});

  status.mockResolvedValue({ noWa: '6281234567890', waVerified: true, gatewayReady: true });
  fireEvent.press(screen.getByRole('button', { name: /^Nomor WhatsApp/ }));
  expect(await screen.findByText('Ganti Nomor WhatsApp')).toBeTruthy();
});

test('a slow first answer doesn’t bring back the WhatsApp number of before', async () => {
  const status = { noWa: '6281234567890', waVerified: true, gatewayReady: true };
  let jawab!: (lama: typeof status) => void;
  const baca = jest.spyOn(profileApi.wa, 'status').mockReturnValueOnce(new Promise((selesai) => (jawab = selesai)));
  baca.mockResolvedValue(status);
  renderPiece(<SettingsScreen />);
  fireEvent.press(screen.getByRole('button', { name: /^Nomor WhatsApp/ }));
  await screen.findByText('Ganti Nomor WhatsApp');
  jawab({ ...status, noWa: '', waVerified: false });
  await act(async () => {});
  expect(screen.getByText('Ganti Nomor WhatsApp')).toBeTruthy();
});

test('who already has the code for his number enters it without asking for another', async () => {
  jest.spyOn(profileApi.wa, 'status').mockResolvedValue({ noWa: '', waVerified: false, gatewayReady: true });
  const minta = jest.spyOn(profileApi.wa, 'startOtp');
  const verifikasi = jest.spyOn(profileApi.wa, 'verify').mockResolvedValue();
  renderPiece(<SettingsScreen />);
  await act(async () => {});
  fireEvent.press(screen.getByRole('button', { name: /^Nomor WhatsApp/ }));
  fireEvent.changeText(await screen.findByLabelText('NOMOR WHATSAPP'), '081234567890');
  fireEvent.press(screen.getByRole('button', { name: 'Sudah punya kode' }));
  fireEvent.changeText(screen.getByLabelText('KODE OTP'), '123456');
  fireEvent.press(screen.getByRole('button', { name: 'Verifikasi' }));
  await waitFor(() => expect(verifikasi).toHaveBeenCalledWith({ noWa: '081234567890', code: '123456' }));
  expect(minta).not.toHaveBeenCalled();
});

test('a code can be entered only once the verified number has made way for a new one', async () => {
  const status = { noWa: '6281234567890', waVerified: true, gatewayReady: true };
  jest.spyOn(profileApi.wa, 'status').mockResolvedValue(status);
  renderPiece(<SettingsScreen />);
  await act(async () => {});
  fireEvent.press(screen.getByRole('button', { name: /^Nomor WhatsApp/ }));
  const punyaKode = await screen.findByRole('button', { name: 'Sudah punya kode' });
  const alasan = () => screen.queryByText(/^Tulis nomor baru Anda dulu/);
  expect(punyaKode).toBeDisabled();
  expect(alasan()).toBeTruthy();
  fireEvent.changeText(screen.getByLabelText('NOMOR WHATSAPP'), '081311112222');
  expect(punyaKode).toBeEnabled();
  expect(alasan()).toBeNull();
});

test('initials stand in for a profile photo that can’t be loaded, as after a sign-in without a signal', async () => {
  signIn({ name: 'Gita Permata', image: 'https://foto.example/gita.jpg' });
  renderPiece(<SettingsScreen />);
  await act(async () => {});
  expect(screen.queryByText('GP')).toBeNull();
  fireEvent(screen.getByLabelText('Foto profil'), 'error');
  screen.getByText('GP');
});
