import { leadsSomewhere, viewOnEarth } from './earth';

const camera = (latitude: number) => ({ center: [122, latitude] as [number, number], zoom: 9 });

test('a view of a place that is nowhere shows the whole Earth, and a move there is no move', () => {
  expect(viewOnEarth(camera(-0.87))).toEqual(camera(-0.87));
  const everywhere = { center: [0, 0], zoom: 0 };
  expect(viewOnEarth(camera(122.75))).toEqual(everywhere);
  expect(viewOnEarth({ bounds: [-0.87, -0.9, 122, 122.75], padding: 40 })).toEqual(everywhere);
  const moves = [{ ...camera(-0.87) }, { ...camera(122.75) }, { zoom: 3 }].map((move) => ({ ...move, duration: 0 }));
  expect(moves.map((move) => leadsSomewhere({ ...move, easing: 'ease' }))).toEqual([true, false, true]);
});
