import { waitFor } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { getDb } from '@/shared/db/sqlite';
import { readCachedList } from '@/shared/offline/list-cache';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { show } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { useDaftarLaporanGardu } from './daftar';

test.each([
  ['the server refuses the list', () => Promise.reject(new Error('sibuk'))],
  ['an empty answer comes', () => Promise.resolve({ status: 200, data: null })],
])('when %s, the copies on the phone stand in for it', async (_, jawab) => {
  await emptyPhone();
  signIn();
  setSinyal(true);
  jest.spyOn(apiClient, 'get').mockImplementation(jawab);
  await cacheDetail('inspeksi_gardu', 'i1', { id: 'i1', tier: 1, tanggalInspeksi: '2025-04-10' });
  const { result, unmount } = await show(() => useDaftarLaporanGardu(1, {}));
  await waitFor(() => expect(result.current).toMatchObject({ rows: [{ id: 'i1' }], dariCache: true }));
  await waitFor(() => expect(result.current.galat).not.toBeNull());
  unmount();
  testQueryClient.clear();
});

test.each([
  ['has been cut short, keeps', 3, ['i1', 'i2']],
  ['is whole, loses', 1, ['i1']],
])('a list that %s the copies of inspections that the server leaves out', async (_, total, tersisa) => {
  await emptyPhone();
  signIn();
  setSinyal(true);
  const baris = (id: string) => ({ id, tier: 1, tanggalInspeksi: '2025-04-10' });
  const salinan = ['i1', 'i2'].map((id) => ({ kind: listKind('inspeksi_gardu'), resourceId: id, data: baris(id) }));
  await writeCache(getDb(), 'u1', salinan, Date.now() - 1000);
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: { total, rows: [baris('i1')] } });
  const { result, unmount } = await show(() => useDaftarLaporanGardu(1, {}));
  await waitFor(() => expect(result.current.total).toBe(total));
  // Nobody waits for the copies.
  await new Promise((lanjut) => setTimeout(lanjut, 100));
  await waitFor(async () => {
    const ada = await readCachedList('inspeksi_gardu', 'u1');
    expect(ada.map(({ resource_id }) => resource_id).sort()).toEqual(tersisa);
  });
  unmount();
  testQueryClient.clear();
});
