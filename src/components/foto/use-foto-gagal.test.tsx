import { act, renderHook } from '@testing-library/react-native';

import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';

import { useFotoGagal } from './use-foto-gagal';

beforeEach(emptyPhone);

test('a photo that failed without a network gets another chance when that is back', () => {
  setSinyal(false);
  const { result, rerender } = renderHook(useFotoGagal, { initialProps: 'a.jpg' });
  act(() => result.current[1]());
  expect(result.current[0]).toBe(true);
  act(() => setSinyal(true));
  expect(result.current[0]).toBe(false);

  act(() => result.current[1]());
  rerender('b.jpg');
  expect(result.current[0]).toBe(false);
});
