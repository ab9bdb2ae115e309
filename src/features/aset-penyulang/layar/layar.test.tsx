import { fireEvent, screen } from '@testing-library/react-native';

import { setNetworkState } from '@/platform/network/index.node';
import { emptyPhone } from '@/testing/phone';
import { renderPiece, renderScreen } from '@/testing/render';
import { deliver } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { AsetPenyulangScreen } from './AsetPenyulangScreen';
import { DetailPenyulangScreen } from './DetailPenyulangScreen';

// It comes first, because an emptied phone takes the open replica's file away.
test('without the lines, both tabs say that nobody knows which segments are drawn, also after the session has ended', async () => {
  await emptyPhone();
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  signIn({ role: 'ADMIN' }, { sesiServer: false });
  await deliver('master_penyulang', [{ ulp: 'Kota', ulp_key: 'KOTA', penyulang: 'Melati', segmen: 'S1' }]);
  renderPiece(<AsetPenyulangScreen />);
  fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
  await screen.findByText(/belum bisa dipercaya/);
  fireEvent.press(screen.getByRole('tab', { name: 'Rekap Data' }));
  await screen.findByText(/^Aset JTM belum dipetakan/);
  expect(screen.getByText(/belum bisa dipercaya/)).toBeTruthy();
});

test('a phone that has never got the master data doesn’t say that a feeder is gone', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  renderScreen(<DetailPenyulangScreen id="KOTA|MAWAR" />, { url: '/aset-penyulang/detail' });
  expect(await screen.findByText(/belum ada di perangkat ini/)).toBeTruthy();
  expect(screen.queryByText('Penyulang tidak ditemukan')).toBeNull();
});
