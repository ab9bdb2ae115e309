import { screen } from '@testing-library/react-native';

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
  screen.getByText('Memeriksa data untuk tanpa sinyal…');
  await advanceUntil(() => screen.queryByText(/^Siap offline · tiang 1 segmen/));
});
