import { screen } from '@testing-library/react-native';

import { garduApi } from '@/features/gardu/api';
import { advance, advanceUntil } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { deliver } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { UpdateFormFromPicker } from './UpdateGarduBaruScreen';
// `renderScreen` replaces an animation that the map's code needs while it is loaded.
import '@/components/lokasi/pemilih/PemilihKoordinat';

test('on a weak signal the form for a substation without photos opens after some seconds', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  await deliver('aset_gardu', [{ kode_gardu: 'LWK1' }]);
  jest.spyOn(garduApi, 'getById').mockReturnValue(new Promise(() => {}));
  renderScreen(<UpdateFormFromPicker garduId="1" />);
  await advanceUntil(() => screen.queryByText('Memuat data aset...'));
  await advance(5000);
  await advanceUntil(() => screen.queryByLabelText('Kode Gardu'));
});
