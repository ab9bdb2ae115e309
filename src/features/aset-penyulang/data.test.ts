import { setNetworkState } from '@/platform/network/index.node';
import type { TestReplica } from '@/platform/replica/index.node';
import { getPowerSync } from '@/shared/replica/powersync';
import { emptyPhone } from '@/testing/phone';
import { deliver, read } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { useAsetPenyulang } from './data';

test('without a signal, the master data of a colleague’s unit don’t tell that the user’s own has no feeders', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP', ulp: 'Kota' });
  await deliver('master_penyulang', [{ ulp: 'Pantai', ulp_key: 'PANTAI', penyulang: 'Melati', segmen: 'S1' }]);
  (getPowerSync() as TestReplica).setStatus({ hasSynced: true });
  setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
  expect(await read(useAsetPenyulang)).toMatchObject({ semua: [], gagal: true });
});
