import { fireEvent, screen } from '@testing-library/react-native';

import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { advanceUntil, stopClock } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { useDataPatroliOffline } from '../data/patroli-offline';
import { tiangCache } from '../data/tiang';
import { StatusSiapOffline } from './StatusSiapOffline';

const Layar = () => <StatusSiapOffline ulp="KOTA" data={useDataPatroliOffline('KOTA')} ringkas />;

test('poles that are on the phone are never called missing while it looks for them', async () => {
  stopClock();
  await emptyPhone();
  signIn('u1');
  setSinyal(false);
  await tiangCache.simpanSemua('u1', 'KOTA', new Map([['s1', []]]));
  renderPiece(<Layar />);
  screen.getByText('Memeriksa data offline…');
  await advanceUntil(() => screen.queryByText(/^Siap offline · tiang 1 segmen/));
});

test('whoever downloads them, and lacks only his password, is asked for it', async () => {
  stopClock();
  await emptyPhone();
  signIn('u1', { sesiServer: false });
  useAuth.setState({ butuhPassword: true });
  setSinyal(true);
  tundaPassword(true);
  renderPiece(<Layar />);
  await advanceUntil(() => screen.queryByRole('button', { name: 'Perbarui data offline' }));
  fireEvent.press(screen.getByRole('button', { name: 'Perbarui data offline' }));
  await advanceUntil(() => !useTundaPassword.getState().ditunda);
});
