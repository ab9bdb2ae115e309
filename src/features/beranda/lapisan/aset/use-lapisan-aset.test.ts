import { act } from '@testing-library/react-native';

import { setNetworkState } from '@/platform/network/index.node';
import { apiClient } from '@/shared/api/client';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { deliver, show } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { LAYER_FILTER_DIMENSIONS } from '../../saring/dimensi';
import { useLapisanAset, type MasukanAset } from './use-lapisan-aset';

const OVERLOAD: MasukanAset = {
  aktif: new Set(['gardu']),
  butuhGarduLain: false,
  bertanya: true,
  role: 'MANAGER_ULP',
  filters: { gardu: { kategoriBeban: ['OVERLOAD'] } },
  dims: LAYER_FILTER_DIMENSIONS,
};

beforeAll(emptyPhone);

test('a filter by load hides no substation while the measurements can’t be asked for', async () => {
  jest.spyOn(apiClient, 'get').mockReturnValue(new Promise(() => {}));
  signIn({ role: 'MANAGER_ULP', ulp: 'Kota' });
  setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
  await deliver('aset_gardu', [{ kode_gardu: 'GT-1', ulp: 'Kota', latitude: -0.87, longitude: 122.75 }]);

  const { result, unmount } = await show(() => useLapisanAset(OVERLOAD));
  expect(result.current.garduMarkers).toMatchObject([{ title: 'GT-1' }]);
  act(() => setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' }));
  expect(result.current.garduMarkers).toEqual([]);
  unmount();
  testQueryClient.clear();
});
