import { act, fireEvent, screen } from '@testing-library/react-native';

import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { profileApi } from '../api';
import { SettingsScreen } from './SettingsScreen';

test('the WhatsApp sheet knows the registered number, also when the settings were opened without a signal', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  const status = jest.spyOn(profileApi.wa, 'status').mockRejectedValueOnce(new Error('Network Error'));
  renderPiece(<SettingsScreen />);
  await act(async () => {});

  status.mockResolvedValue({ noWa: '6281234567890', waVerified: true, gatewayReady: true });
  fireEvent.press(screen.getByRole('button', { name: /^Nomor WhatsApp/ }));
  expect(await screen.findByText('Ganti Nomor WhatsApp')).toBeTruthy();
});
