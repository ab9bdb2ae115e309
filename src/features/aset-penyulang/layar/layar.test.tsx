import { screen } from '@testing-library/react-native';

import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { DetailPenyulangScreen } from './DetailPenyulangScreen';

test('a phone that has never got the master data doesn’t say that a feeder is gone', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  renderScreen(<DetailPenyulangScreen id="KOTA|MAWAR" />, { url: '/aset-penyulang/detail' });
  expect(await screen.findByText(/belum ada di perangkat ini/)).toBeTruthy();
  expect(screen.queryByText('Penyulang tidak ditemukan')).toBeNull();
});
