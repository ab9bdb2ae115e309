import { renderHook } from '@testing-library/react-native';

import { useSaringJaringanFokus } from '../../saring/toko';
import { useKameraFokus } from './use-kamera';

test('a view that opens while a filter is on looks at what the filter leaves, not at the user', () => {
  useSaringJaringanFokus.getState().terapkan({ daftar: [{ penyulang: 'Anggrek', zona: null, segmen: null }] });
  const flyTo = jest.fn<void, [number, number]>();
  const opsi = {
    peta: { current: { flyTo } as never },
    offsetY: 90,
    posisi: { lat: -3, lng: 122 },
    markers: [{ id: 'WO:1', latitude: -4, longitude: 123 }],
  };
  const { rerender } = renderHook((tinggiTerlihat: number) => useKameraFokus({ ...opsi, tinggiTerlihat }), {
    initialProps: 0,
  });
  expect(flyTo).not.toHaveBeenCalled();
  rerender(400);
  rerender(600);
  expect(flyTo.mock.calls.map(([lat, lng]) => [lat, lng])).toEqual([
    [-3, 122],
    [-4, 123],
  ]);
});
