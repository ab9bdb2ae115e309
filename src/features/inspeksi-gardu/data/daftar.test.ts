import { waitFor } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { show } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { useDaftarLaporanGardu } from './daftar';

test('when the server refuses the list, the copies on the phone stand in for it', async () => {
  await emptyPhone();
  signIn();
  setSinyal(true);
  jest.spyOn(apiClient, 'get').mockRejectedValue(new Error('sibuk'));
  await cacheDetail('inspeksi_gardu', 'i1', { id: 'i1', tier: 1, tanggalInspeksi: '2025-04-10' });
  const { result, unmount } = await show(() => useDaftarLaporanGardu(1, {}));
  await waitFor(() => expect(result.current).toMatchObject({ rows: [{ id: 'i1' }], dariCache: true }));
  await waitFor(() => expect(result.current.galat).not.toBeNull(), { timeout: 4000 });
  unmount();
  testQueryClient.clear();
});
