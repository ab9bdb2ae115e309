import { render, screen } from '@testing-library/react-native';
import { Image as ExpoImage } from 'expo-image';
import type { ReactElement } from 'react';

import type * as Phone from './index';

jest.mock('expo-image', () => ({ Image: () => null }));
const { Image } = jest.requireActual<typeof Phone>('./index.tsx');

const shown = (element: ReactElement) => {
  render(element);
  return screen.UNSAFE_getByType(ExpoImage).props as { priority: string; onError?: () => void };
};

test('pictures from the network let those on the phone go first', () => {
  const order = ['https://cdn.test/foto/a.jpg', 'file:///data/a.jpg'].map((uri) => shown(<Image uri={uri} />).priority);
  expect(order).toEqual(['low', 'normal']);
});

test('a picture that has only its blurhash yet, as under the open camera, is none that has failed', () => {
  const fail = () => {};
  const reports = [null, 'https://cdn.test/foto/a.jpg'].map(
    (uri) => shown(<Image uri={uri} blurhash="L6PZfSi_.AyE" onError={fail} />).onError,
  );
  expect(reports).toEqual([undefined, fail]);
});
