import { fireEvent, screen } from '@testing-library/react-native';
import { router, Stack, type Href } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { act } from 'react';

import { layarStack } from './layar-stack';
import { Text } from './Text';

test('a screen that can’t be drawn takes neither its header nor the other screens with it', () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  let zona: string | null = null;
  renderRouter({
    _layout: () => <Stack screenLayout={layarStack} />,
    index: () => <Text>Daftar</Text>,
    detail: () => <Text>{zona!.trim()}</Text>,
  });
  act(() => router.push('/detail' as Href));
  expect(screen.getByText('Layar ini tidak bisa ditampilkan')).toBeOnTheScreen();

  zona = 'Zona 1';
  fireEvent.press(screen.getByRole('button', { name: 'Coba lagi' }));
  expect(screen.getByText('Zona 1')).toBeOnTheScreen();
  act(() => router.back());
  expect(screen.getByText('Daftar')).toBeOnTheScreen();
});
