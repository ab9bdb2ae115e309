import { fireEvent, render, screen } from '@testing-library/react-native';
import { router, Stack, type Href } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { act, useState } from 'react';
import { View } from 'react-native';

import { Sentuh } from './Sentuh';
import { SisaKetukan } from './SisaKetukan';
import { Text } from './Text';

test('a second tap on a screen that has been left opens nothing more', () => {
  const { getPathname } = renderRouter({
    _layout: () => <Stack />,
    index: () => (
      <Sentuh onPress={() => router.push('/form' as Href)}>
        <Text>Buat laporan</Text>
      </Sentuh>
    ),
    form: () => <Text>Form</Text>,
  });
  const tombol = screen.getByRole('button', { name: 'Buat laporan' });
  fireEvent.press(tombol);
  fireEvent.press(tombol);
  act(() => router.back());
  expect(getPathname()).toBe('/');

  fireEvent.press(tombol);
  expect(getPathname()).toBe('/form');
});

/** Something that can be picked, such as a hit of a search. */
function Hit({ goes }: { goes: boolean }) {
  const [isPicked, setPicked] = useState(false);
  return !(goes && isPicked) && <Sentuh aria-label="Jati" onPress={() => setPicked(true)} />;
}

test.each([
  ['leaves its button there counts', false],
  ['has taken its button away changes nothing that has moved there', true],
])('a second tap where the first one %s', (_, goes) => {
  render(
    <>
      <Hit goes={goes} />
      <SisaKetukan />
    </>,
  );
  fireEvent.press(screen.getByRole('button'), { nativeEvent: { pageX: 90, pageY: 280 } });
  expect(screen.UNSAFE_getByType(SisaKetukan).findAllByType(View).length > 0).toBe(goes);
});

test.each([
  ['a small button', { width: 36, height: 32 }, { left: 6, right: 6, top: 8, bottom: 8 }],
  ['a cell that may shrink', { flex: 1, minWidth: 0 }, { left: 0, right: 0, top: 0, bottom: 0 }],
])('%s takes touches as far beyond its edges as a glove needs, and none of its neighbours', (_, style, reach) => {
  render(<Sentuh aria-label="Aktif" style={style} />);
  expect(screen.getByRole('button').props.hitSlop).toEqual(reach);
});
