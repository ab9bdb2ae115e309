import type { TestReplica } from '@/platform/replica/index.node';
import { getPowerSync } from '@/shared/replica/powersync';
import { emptyPhone } from '@/testing/phone';
import { deliver, read } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { useAsetPenyulang } from './data';

test('a phone with a colleague’s master data can’t tell that a unit has no feeders, until it is connected', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP', ulp: 'Kota' });
  const replica = getPowerSync() as TestReplica;
  await deliver('master_penyulang', [{ ulp: 'Pantai', ulp_key: 'PANTAI', penyulang: 'Melati', segmen: 'S1' }]);
  replica.setStatus({ hasSynced: true });
  expect(await read(useAsetPenyulang)).toMatchObject({ semua: [], gagal: true });
  replica.setStatus({ connected: true });
  expect(await read(useAsetPenyulang)).toMatchObject({ semua: [], gagal: false });
});
