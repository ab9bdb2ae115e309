import { screen } from '@testing-library/react-native';

import { fetchDuePending } from '@/shared/mutation-queue/queue/kiriman';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { TemuanForm } from './TemuanForm';

test('a finding that hasn’t left the phone stays there while its author corrects it', async () => {
  await emptyPhone();
  signIn({ role: 'INSPEKSI' });
  const temuan = { id: 't1', status: 'OPEN', createdBy: 'u1', deskripsi: 'Dahan menempel' };
  await queueMutation('u1', { type: 'temuan.create', optimistic_snapshot: JSON.stringify(temuan) });
  const { unmount } = renderScreen(<TemuanForm opening={{ kind: 'edit', id: 't1', mode: 'edit' }} objek="JARINGAN" />);
  expect(await screen.findByDisplayValue('Dahan menempel')).toBeTruthy();
  expect(await fetchDuePending()).toEqual([]);
  unmount();
  expect(await fetchDuePending()).toHaveLength(1);
});
