import { renderHook } from '@testing-library/react-native';

import { normalisasiItemTugas } from '@/features/work-order/tugas/item';
import { emptyPhone } from '@/testing/phone';

import { useSiapOfflineFokus } from './use-siap-offline';

test('who only follows the work isn’t told that it lacks copies', async () => {
  const wo = { sumber: 'WO', id: '1', jenis: 'row', statusTampil: 'DITUGASKAN', dibuatPada: '2026-01-05T00:00:00Z' };
  const items = [normalisasiItemTugas(wo)!];
  await emptyPhone();
  const { result } = renderHook(() => useSiapOfflineFokus(items, false));
  expect(result.current).toMatchObject({ keadaan: 'kosong', total: 1 });
});
