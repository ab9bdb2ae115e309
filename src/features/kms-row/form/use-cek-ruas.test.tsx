import { renderHook } from '@testing-library/react-native';

import { apiClient } from '@/shared/api/client';
import { useNetStore } from '@/shared/network/net';
import { advance, stopClock } from '@/testing/clock';
import { Providers } from '@/testing/render';

import { useCekRuasKms } from './use-cek-ruas';

const S1 = { penyulang: 'P1', zona: 'Z1', segmen: 'S1' };
const AWAL = { tanggal: '2026-03-01', ulp: 'Kota', kecualiId: null, ruas: [S1], aktif: true };

afterEach(() => jest.useRealTimers());

test('findings come after a rest, outlast another row, and go at once with another day', async () => {
  stopClock();
  useNetStore.setState({ isConnected: true });
  const data = {
    eksekusiPerRuas: [' '],
    peringatan: [{ indeks: 0, pesan: 'Sudah dilaporkan' }, null, { indeks: 0, pesan: 'Sudah dilaporkan' }],
  };
  const post = jest.spyOn(apiClient, 'post').mockResolvedValue({ status: 200, data });
  const { result, rerender } = renderHook(useCekRuasKms, { initialProps: AWAL, wrapper: Providers });
  await advance(699);
  expect(post).not.toHaveBeenCalled();
  await advance(1);

  rerender({ ...AWAL, ruas: [S1, { ...S1, segmen: 'S2' }] });
  expect(result.current(S1)).toEqual({ peringatan: ['Sudah dilaporkan'], eksekusi: null });
  rerender({ ...AWAL, tanggal: '2026-03-02' });
  expect(result.current(S1)).toBeNull();
  await advance(700);
  expect(post).toHaveBeenCalledTimes(2);
});
