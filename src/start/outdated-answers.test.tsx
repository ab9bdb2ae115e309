import { screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { useBacaanHp } from '@/shared/sync/use-bacaan-hp';
import { advance, advanceUntil } from '@/testing/clock';
import { testQueryClient } from '@/testing/query-client';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { rereadOutdatedAnswers } from './outdated-answers';

test('a change that is queued while a screen first reads the outbox shows there too', async () => {
  const stop = rereadOutdatedAnswers(testQueryClient);
  let jawab = (_isi: string) => {};
  const baca = jest.fn(() => Promise.resolve('dengan perubahan'));
  baca.mockImplementationOnce(() => new Promise((resolve) => (jawab = resolve)));
  const BACAAN = { nama: 'uji', baca };
  const Layar = () => <Text>{useBacaanHp(BACAAN)}</Text>;
  signIn('u1');
  renderScreen(<Layar />);
  await advanceUntil(() => baca.mock.calls.length > 0);
  emitRecordChanged({ resourceType: 'temuan', resourceId: 't1', where: 'outbox' });
  await advance(10);
  jawab('tanpa perubahan');
  await advanceUntil(() => screen.queryByText('dengan perubahan'));
  expect(baca).toHaveBeenCalledTimes(2);
  stop();
});
