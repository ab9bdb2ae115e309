import { fireEvent, screen } from '@testing-library/react-native';

import { advance, advanceUntil } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { PilihGarduScreen } from './PilihGarduScreen';

test('a search before the register has come calls no substation missing', async () => {
  await emptyPhone();
  setSinyal(false);
  signIn({ role: 'TL_ULP' });
  renderScreen(<PilihGarduScreen />);
  fireEvent.changeText(screen.getByPlaceholderText(/^Cari kode/), 'GT-1');
  // By then the search is in force.
  await advance(300);
  await advanceUntil(() => screen.queryByText('Data aset gardu belum tersinkron. Coba lagi nanti.'));
});
