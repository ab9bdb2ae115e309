import { act, renderHook, waitFor } from '@testing-library/react-native';

import { setNetworkState } from '@/platform/network/index.node';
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
  await act(() => testQueryClient.invalidateQueries({ queryKey: ['aset-gardu-create-request'] }));
  expect(get).toHaveBeenCalledTimes(1);
});
