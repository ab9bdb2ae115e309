import { act } from '@testing-library/react-native';

import { asetJtmCache } from '@/features/aset-jtm/data/berkas';
import { setNetworkState } from '@/platform/network/index.node';
import { apiClient } from '@/shared/api/client';
import { testLine } from '@/testing/jtm';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { deliver, show } from '@/testing/replika';
import { signIn, testUser } from '@/testing/sign-in';
import { until } from '@/testing/until';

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
  act(() => signIn({ role: 'MANAGER_ULP', ulp: 'Kota' }, { sesiServer: false }));
  expect(result.current.garduMarkers).toMatchObject([{ title: 'GT-1' }]);
  unmount();
  testQueryClient.clear();
});

test('the lines on the phone are drawn without a session of the server', async () => {
  const get = jest.spyOn(apiClient, 'get').mockRejectedValue(new Error('401'));
  get.mockClear();
  const { id } = testUser();
  signIn({}, { sesiServer: false });
  await asetJtmCache.tulis(id, [
    testLine('a', {
      coords: [
        [-0.5, 117.1],
        [-0.5, 117.2],
      ],
    }),
  ]);
  const masukan = { ...OVERLOAD, aktif: new Set(['jtm']), bertanya: false, filters: {} };
  const { result, unmount } = await show(() => useLapisanAset(masukan));
  await act(() => until(() => result.current.jtmLines.length > 0));
  expect(get).not.toHaveBeenCalled();
  unmount();
  testQueryClient.clear();
});
