/*
 * Runs the hooks of ./data with a spied pengajuanApi, on an emptied phone with an approver signed
 * in and the network up. The cases cover the second read of a shortened list, a form's record
 * staying put while the lists are invalidated, and the fall back to the phone's copy when the
 * server stays silent.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';

import { setNetworkState } from '@/platform/network/index.node';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { advance, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { Providers } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { pengajuanApi } from './api';
import { useAntreanPengajuan, useMuatPengajuan } from './data';
import { bacaDaftarPengajuan } from './rekaman';

beforeEach(async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
});

test('an approver also sees the request that a long list has no room for', async () => {
  const semua = [
    { id: 'baru', status: 'CLOSED' },
    { id: 'lama', status: 'PENDING' },
  ];
  // Without a limit the mock returns one of two records. As 1 is less than the total of 2, the
  // hook asks again with its own limit, and only that second answer can hold "lama".
  jest
    .spyOn(pengajuanApi, 'list')
    .mockImplementation((_, { limit = 1 }) =>
      Promise.resolve(bacaDaftarPengajuan({ total: 2, request: semua.slice(0, limit) })),
    );
  const { result } = renderHook(() => useAntreanPengajuan('create'), { wrapper: Providers });
  await waitFor(() => expect(result.current.data?.request.map(({ id }) => id)).toEqual(['baru', 'lama']));
});

test('an open form keeps the record that it was filled from, when an accepted change outdates the lists', async () => {
  const get = jest.spyOn(pengajuanApi, 'get').mockResolvedValue({ id: 'p1', status: 'DRAFT', updatedAt: '1' });
  const { result } = renderHook(() => useMuatPengajuan('create', 'p1'), { wrapper: Providers });
  await waitFor(() => expect(result.current.pengajuan?.id).toBe('p1'));
  // The form's query has a key with another first part, so this doesn't match it. If it shared the
  // lists' key, the mounted query would be fetched again and get would be called twice.
  await act(() => testQueryClient.invalidateQueries({ queryKey: ['aset-gardu-create-request'] }));
  expect(get).toHaveBeenCalledTimes(1);
});

test('a line that never answers doesn’t hold up the form of a request that the phone has', async () => {
  await cacheDetail('aset_gardu_create_request', 'p1', { id: 'p1', status: 'REJECT' });
  // A promise that never settles gives neither data nor an error, so only a time limit can bring
  // the form to the cached copy.
  jest.spyOn(pengajuanApi, 'get').mockReturnValue(new Promise(() => {}));
  testQueryClient.clear();
  stopClock();
  const { result } = renderHook(() => useMuatPengajuan('create', 'p1'), { wrapper: Providers });
  await advance(4000);
  expect(result.current.pengajuan).toBeNull();
  // After 4000 ms the form still waits for the line. These steps take the clock to 4000 + 5 × 500
  // = 6500 ms, by which time the cached copy must be in.
  for (let kali = 0; kali < 5; kali += 1) await advance(500);
  expect(result.current.pengajuan).toMatchObject({ id: 'p1', status: 'REJECT' });
  jest.useRealTimers();
});
