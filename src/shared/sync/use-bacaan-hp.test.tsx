import { screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { advance, advanceUntil } from '@/testing/clock';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { useBacaanHp } from './use-bacaan-hp';

test('a batch of changes causes one reading, and what was read stays when the next reading fails', async () => {
  const baca = jest.fn(() => Promise.resolve('lama'));
  const BACAAN = { nama: 'uji', baca };
  const Layar = () => <Text>{useBacaanHp(BACAAN)}</Text>;
  const berubah = () => emitRecordChanged({ resourceType: 'temuan', resourceId: 't1', where: 'server' });
  signIn('u1');
  renderScreen(<Layar />);
  await advanceUntil(() => screen.queryByText('lama'));

  baca.mockClear().mockResolvedValue('baru');
  [1, 2, 3].forEach(berubah);
  await advanceUntil(() => screen.queryByText('baru'));
  expect(baca).toHaveBeenCalledTimes(1);

  baca.mockRejectedValue(new Error('rusak'));
  berubah();
  await advance(100);
  expect(baca).toHaveBeenCalledTimes(2);
  screen.getByText('baru');
});
