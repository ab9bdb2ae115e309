import { fireEvent, screen } from '@testing-library/react-native';
import { View } from 'react-native';

import { advance, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { SisaKetukan } from '../SisaKetukan';
import { showDialog } from './dialog';

test('a second tap on the button of one dialog answers no other that has waited behind it', async () => {
  stopClock();
  showDialog('Foto gagal dibaca');
  showDialog('Draft gagal disimpan');
  renderPiece(<View />);
  await advance(1000);
  fireEvent.press(screen.getByRole('button', { name: 'OK' }), { nativeEvent: { pageX: 100, pageY: 200 } });
  const ditahan = () => screen.UNSAFE_getByType(SisaKetukan).findAllByType(View).length > 0;
  expect([screen.queryByText('Draft gagal disimpan') !== null, ditahan()]).toEqual([true, true]);
  await advance(400);
  expect(ditahan()).toBe(false);
});
