import { act, fireEvent, screen } from '@testing-library/react-native';

import { testMap } from '@/platform/map/index.node';
import type { LngLat, MapFeature } from '@/platform/map/types';
import { renderPiece } from '@/testing/render';

import type { GarisJalur } from '../../jalur-peta';
import { KanvasJalur } from './KanvasJalur';

const AT: LngLat = [117, -1];
const GARIS: GarisJalur[] = [
  {
    id: 'lebih jauh',
    coords: [
      [-1.001, 117],
      [-1.001, 117.01],
    ],
  },
  {
    id: 'a',
    coords: [
      [-1, 117],
      [-1.01, 117.01],
    ],
    sub: ['', 'Mawar'],
  },
  {
    id: 'b',
    coords: [
      [-1.01, 117.01],
      [-1, 117],
    ],
  },
  { id: 'sendiri', coords: [[5, 100]] },
];
const TITIK = [{ id: 't', lat: -1, lng: 117, label: 'Tiang 7' }];

const fitur = (sumber: string) =>
  (JSON.parse(testMap.drawn().sources!.find(({ id }) => id === sumber)!.data) as { features: MapFeature[] }).features;
const ketuk = (sumber?: string) => act(() => testMap.tap(AT, sumber ? { [sumber]: fitur(sumber) } : {}));

test('fits the lines that can be drawn, and opens the nearest of those under a finger through its card', async () => {
  const onPilihGaris = jest.fn();
  renderPiece(<KanvasJalur garis={GARIS} titik={[]} onPilihGaris={onPilihGaris} />);
  expect(testMap.drawn().initialView).toMatchObject({ bounds: [117, -1.01, 117.01, -1] });
  // The second runs the other way, so the same offset puts it on the other side.
  expect(fitur('jalur-garis').map(({ properties }) => properties)).toMatchObject([
    { id: 'lebih jauh', geser: 0 },
    { id: 'a', geser: -0.5 },
    { id: 'b', geser: -0.5 },
  ]);

  await ketuk('jalur-garis');
  expect(screen.getByText('Segmen JTM')).toBeTruthy();
  fireEvent.press(screen.getByText('Lihat detail'));
  expect(onPilihGaris).toHaveBeenCalledWith('a');
  expect(screen.queryByText('Mawar')).toBeNull();
});

test('without listeners a point opens its card, and a line only closes it', async () => {
  renderPiece(<KanvasJalur garis={GARIS} titik={TITIK} />);
  await ketuk('jalur-titik');
  expect(screen.getByText('Tiang 7')).toBeTruthy();
  await ketuk('jalur-garis');
  expect(screen.queryByText(/Tiang 7|Segmen JTM/)).toBeNull();
});
