import { act, renderHook } from '@testing-library/react-native';

import { asetJtmCache } from '@/features/aset-jtm/data/berkas';
import { normalisasiItemTugas } from '@/features/work-order/tugas/item';
import { setAppState } from '@/platform/app-state/index.node';
import { apiClient } from '@/shared/api/client';
import { MINUTE_MS } from '@/shared/util/durasi';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { usePenyiapOffline } from './penyiap';
import { PenyiapTugas } from './PenyiapTugas';
import { useRingkasOfflineFokus } from './ringkas';
import { useSiapkanTugas, useSiapOfflineFokus } from './use-siap-offline';

const WO = { sumber: 'WO', id: '1', jenis: 'row', statusTampil: 'DITUGASKAN', dibuatPada: '2026-01-05T00:00:00Z' };
const ITEMS = [normalisasiItemTugas(WO)!];

beforeEach(emptyPhone);
afterEach(() => jest.restoreAllMocks());

test('who only follows the work isn’t told that it lacks copies', () => {
  const { result } = renderHook(() => useSiapOfflineFokus(ITEMS, false));
  expect(result.current).toMatchObject({ keadaan: 'kosong', total: 1 });
});

test('a task whose download has failed is fetched when the phone is taken out again', async () => {
  signIn('u1');
  const get = jest.spyOn(apiClient, 'get').mockRejectedValue(new Error('502'));
  const { result } = renderHook(() => {
    useSiapkanTugas(ITEMS, true);
    return useSiapOfflineFokus(ITEMS, true);
  });
  const selesai = () => act(() => until(() => usePenyiapOffline.getState().berjalan === 0));
  await selesai();
  expect(result.current.keadaan).toBe('sebagian');

  get.mockResolvedValue({ status: 200, data: { id: '1' } });
  const nanti = Date.now() + 5 * MINUTE_MS;
  jest.spyOn(Date, 'now').mockReturnValue(nanti);
  act(() => {
    setAppState('background');
    setAppState('active');
  });
  await selesai();
  expect(result.current.keadaan).toBe('siap');
});

test('until the task box has answered, nobody is told that it is empty', async () => {
  signIn('u2');
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: { id: '1' } });
  const { rerender } = renderHook((terjawab: boolean) => useSiapkanTugas(terjawab ? ITEMS : [], terjawab), {
    initialProps: false,
  });
  const ringkas = () => useRingkasOfflineFokus.getState().ringkas;
  expect(ringkas()).toBeNull();
  rerender(true);
  await act(() => until(() => ringkas()?.tersimpan === 1));
});

test('a crew gets the lines near which its forms suggest a segment before it opens one', async () => {
  signIn('u3');
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: {} });
  const unduh = jest.spyOn(asetJtmCache, 'unduhJalurLangsung').mockResolvedValue(true);
  renderPiece(<PenyiapTugas />);
  await act(() => until(() => unduh.mock.calls.length > 0));
  expect(unduh).toHaveBeenCalledWith('u3');
});
