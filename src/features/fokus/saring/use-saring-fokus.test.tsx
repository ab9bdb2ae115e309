import { act } from '@testing-library/react-native';

import { deliver, show } from '@/testing/replika';

import { useSaringJaringanFokus } from './toko';
import { useSaringFokus } from './use-saring-fokus';

test('the first filter knows at once where substations are, or the map would turn before they are left', async () => {
  const { drawn } = await show(useSaringFokus);
  const { setLembarBuka, terapkan } = useSaringJaringanFokus.getState();
  act(() => setLembarBuka(true));
  await deliver('aset_gardu', [{ penyulang: 'Anggrek' }]);
  act(() => {
    terapkan({ daftar: [{ penyulang: 'Anggrek', zona: null, segmen: null }] });
    setLembarBuka(false);
  });
  expect(drawn.find(({ aktif }) => aktif)?.garduId('1')?.penyulang).toBe('Anggrek');
});
