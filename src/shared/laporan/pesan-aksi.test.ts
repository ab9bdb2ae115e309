import { setNetworkState } from '@/platform/network/index.node';
import { useAuth } from '@/shared/auth/store';
import { initNetListener } from '@/shared/network/net';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { signIn } from '@/testing/sign-in';

import { showResult } from './pesan-aksi';

test.each([
  ['a signal', false, /^Belum ada sinyal/],
  ['his password', true, /setelah Anda memasukkan password/],
])('whose change waits for %s reads so', (_, isConnected, pesan) => {
  initNetListener();
  setNetworkState({ isConnected, isInternetReachable: isConnected, type: 'cellular' });
  signIn({}, { sesiServer: false });
  useAuth.setState({ butuhPassword: true });
  showResult({ outcome: 'queued' }, 'Perubahan tersimpan.');
  expect(useDialogs.getState().waiting.at(-1)).toMatchObject({
    title: 'Tersimpan',
    message: expect.stringMatching(pesan),
  });
});
