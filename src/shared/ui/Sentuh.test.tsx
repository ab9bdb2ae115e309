import { fireEvent, screen } from '@testing-library/react-native';
import { router, Stack, type Href } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { act } from 'react';

import { Sentuh } from './Sentuh';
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
