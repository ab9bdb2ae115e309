import { act, renderHook, waitFor } from '@testing-library/react-native';

import { setNetworkState } from '@/platform/network/index.node';
import { emptyPhone } from '@/testing/phone';
import { Providers } from '@/testing/render';

import { useKatalog } from './use-katalog';

const KATALOG = {
  kunci: 'uji',
  daftar: (ulp: string) => Promise.resolve({ total: 1, count: 1, offset: 0, rows: [{ id: ulp }] }),
  ringkasan: (ulp: string) => Promise.resolve(`jumlah ${ulp}`),
};

test('without a connection, the figures of the former filter don’t stand under the new one', async () => {
  await emptyPhone();
  act(() => setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' }));
  const { result, rerender } = renderHook(({ ulp }: { ulp: string }) => useKatalog(KATALOG, ulp), {
    wrapper: Providers,
    initialProps: { ulp: 'A' },
  });
  const tampil = () => [result.current.ringkasan, result.current.rows.map(({ id }) => id)];
  await waitFor(() => expect(tampil()).toEqual(['jumlah A', ['A']]));

  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  rerender({ ulp: 'B' });
  expect(tampil()).toEqual([undefined, []]);
  act(() => setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' }));
  await waitFor(() => expect(tampil()).toEqual(['jumlah B', ['B']]));
});
