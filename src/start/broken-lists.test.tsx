import { act, renderHook, waitFor } from '@testing-library/react-native';

import { useDaftarGangguan } from '@/features/gangguan/data/daftar';
import { useDaftarLaporanGardu } from '@/features/inspeksi-gardu/data/daftar';
import { useCakupanInspeksi } from '@/features/inspeksi-rutin/data/cakupan';
import { useTemuanList } from '@/features/temuan/data';
import { apiClient } from '@/shared/api/client';
import { readCachedList } from '@/shared/offline/list-cache';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { rowApi } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { Providers } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

const HARI = '2026-03-05';
const PERIODE = { from: '2026-03-01', to: '2026-03-31' };
const TEMUAN = { id: 'a', objek: 'GARDU', tanggalTemuan: HARI };
const GANGGUAN = { id: 'a', status: 'AKTIF', waktuKejadian: `${HARI}T02:00:00Z` };
const INSPEKSI = { id: 'a', tier: 1, tanggalInspeksi: HARI };

const get = jest.spyOn(apiClient, 'get');
const answer = (data: unknown) => get.mockResolvedValue({ status: 200, data });

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
});

const LISTS = [
  ['temuan', 'temuan', TEMUAN, () => useTemuanList({ limit: 100, ...PERIODE })],
  ['gangguan_penyulang', 'rows', GANGGUAN, () => useDaftarGangguan(PERIODE)],
  ['inspeksi_gardu', 'rows', INSPEKSI, () => useDaftarLaporanGardu(1, PERIODE)],
] as const;

test.each(LISTS)('only a whole list of %s takes copies off the phone', async (kind, name, row, useList) => {
  const isKept = async () => (await readCachedList(kind, 'u1')).some(({ resource_id }) => resource_id === 'a');
  await cacheDetail(kind, 'a', row, { dibaca: Date.now() - 1000 });
  answer({ error: 'Sedang perawatan' });
  const { unmount } = renderHook<unknown, unknown>(useList, { wrapper: Providers });
  for (const list of [
    { 0: row },
    [
      { ...row, id: 'b' },
      { ...row, id: null },
    ],
  ]) {
    answer({ [name]: list });
    await act(() => testQueryClient.refetchQueries());
    expect([list, await isKept()]).toEqual([list, true]);
  }
  answer({ [name]: [] });
  await act(() => testQueryClient.refetchQueries());
  await waitFor(async () => expect(await isKept()).toBe(false));
  unmount();
});

test('a list of reports that has fewer than the server counts takes none off the phone', async () => {
  const isKept = async () => (await readCachedList('eksekusi_row', 'u1')).length > 0;
  await cacheDetail('eksekusi_row', 'a', { id: 'a', tanggal: HARI }, { dibaca: Date.now() - 1000 });
  const empty = { count: 0, limit: 100, offset: 0, laporan: [] };
  answer({ ...empty, total: 1 });
  const { unmount } = renderHook(() => rowApi.useList({ limit: 100, ...PERIODE }), { wrapper: Providers });
  await act(() => testQueryClient.refetchQueries());
  expect(await isKept()).toBe(true);
  answer({ ...empty, total: 0 });
  await act(() => testQueryClient.refetchQueries());
  await waitFor(async () => expect(await isKept()).toBe(false));
  unmount();
});

test('a mere message of the server makes no segment due that was patrolled', async () => {
  answer({ segmen: [{ saluranId: 's1', terakhir: { tanggalInspeksi: HARI } }] });
  const { result, unmount } = renderHook(() => useCakupanInspeksi(1).data, { wrapper: Providers });
  await waitFor(() => expect(result.current).toHaveLength(1));
  answer({ message: 'Sedang perawatan' });
  await act(() => testQueryClient.refetchQueries());
  expect(result.current).toHaveLength(1);
  unmount();
});
