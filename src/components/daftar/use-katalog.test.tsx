import { act, fireEvent, renderHook, screen, waitFor } from '@testing-library/react-native';

import { setNetworkState } from '@/platform/network/index.node';
import { HttpError } from '@/shared/api/http';
import { Text } from '@/shared/ui/Text';
import { emptyPhone } from '@/testing/phone';
import { Providers, renderPiece } from '@/testing/render';

import { DaftarKatalog } from './DaftarKatalog';
import { useKatalog, useRekamanKatalog } from './use-katalog';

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

test('through a signal that carries nothing, a record has failed and isn’t gone', async () => {
  await emptyPhone();
  act(() => setNetworkState({ isConnected: true, isInternetReachable: false, type: 'wifi' }));
  const baca = () => Promise.reject(new Error('putus'));
  const { result } = renderHook(() => useRekamanKatalog('satu', 'a', baca), { wrapper: Providers });
  await waitFor(() => expect(result.current.error?.message).toBe('putus'));
});

test('a record that was deleted meanwhile is gone, although it was read before', async () => {
  await emptyPhone();
  act(() => setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' }));
  const hilang = new HttpError('404', { method: 'GET', path: '/', headers: new Headers() }, { status: 404, data: {} });
  const baca = jest.fn().mockResolvedValueOnce({ id: 'a' }).mockRejectedValue(hilang);
  const { result } = renderHook(() => useRekamanKatalog('dihapus', 'a', baca), { wrapper: Providers });
  await waitFor(() => expect(result.current.data).toEqual({ id: 'a' }));
  act(() => void result.current.refetch());
  await waitFor(() => expect(result.current.error).toBe(hilang));
  expect(result.current.data).toBeUndefined();
});

test('a next page that can’t be had is no end of the list', async () => {
  await emptyPhone();
  act(() => setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' }));
  let putus = true;
  const katalog = {
    ...KATALOG,
    kunci: 'halaman',
    daftar: (_: string, { offset }: { offset: number }) =>
      offset > 0 && putus
        ? Promise.reject(new Error('putus'))
        : Promise.resolve({ total: 2, count: 1, offset, rows: [{ id: `baris ${offset}` }] }),
  };
  function Daftar() {
    const isi = useKatalog(katalog, 'A');
    return (
      <DaftarKatalog
        katalog={isi}
        objek="tiang"
        pesanOffline=""
        saringan={{}}
        seksi={[{ title: 'A', data: isi.rows }]}
        kepala={() => null}
        baris={({ id }) => <Text>{id}</Text>}
        segar={{ berjalan: false, mulai() {} }}
      />
    );
  }
  renderPiece(<Daftar />);
  await screen.findByText('baris 0');
  const cobaLagi = await screen.findByText('Coba lagi');
  putus = false;
  fireEvent.press(cobaLagi);
  await screen.findByText('baris 1');
  expect(screen.queryByText('Coba lagi')).toBeNull();
});
