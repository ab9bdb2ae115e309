import { renderHook, waitFor } from '@testing-library/react-native';
import { AccessibilityInfo } from 'react-native';

import type * as LamaBaca from './lama-baca';

test('a text that disappears by itself waits for a reader who has asked the phone for more time', async () => {
  jest.spyOn(AccessibilityInfo, 'getRecommendedTimeoutMillis').mockResolvedValue(20_000);
  const { useLamaBaca } = jest.requireActual<typeof LamaBaca>('./lama-baca');
  const { result } = renderHook(() => [useLamaBaca(2500), useLamaBaca(30_000)]);
  await waitFor(() => expect(result.current).toEqual([20_000, 30_000]));
});
