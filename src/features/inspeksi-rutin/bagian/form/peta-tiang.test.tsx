import { act, render } from '@testing-library/react-native';

import { testMap } from '@/platform/map/index.node';
import { testLine } from '@/testing/jtm';

import { PetaTiang } from './PetaTiang';

const JALUR = testLine('MAWAR|Z1|Seksi 1', { coords: [[-0.5, 117.15]] });
const TIANG = [{ tiangId: 't1', kodeTiang: 'T-1', nomorTiang: '1', latitude: -0.5, longitude: 117.15 }];

test('the map of the poles goes to a point that is found later or far away, and leaves small steps alone', async () => {
  const peta = (latitude: number | null) => (
    <PetaTiang
      line={JALUR}
      tiang={TIANG}
      terpilihId={null}
      lokasi={latitude === null ? null : { latitude, longitude: 117.15 }}
      onPilih={() => {}}
    />
  );
  const { rerender } = render(peta(null));
  await act(() => Promise.resolve(testMap.drawn().onStyleLoaded?.()));
  const sebelum = testMap.moves.length;
  const ke = (latitude: number) => {
    rerender(peta(latitude));
    return testMap.moves.length - sebelum;
  };
  expect([-0.5005, -0.51, -0.5105, -0.52].map(ke)).toEqual([0, 1, 1, 2]);
  expect(testMap.moves.at(-1)).toMatchObject({ center: [117.15, -0.52] });
});
