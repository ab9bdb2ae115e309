import { fireEvent, render, screen } from '@testing-library/react-native';
import { router, Stack, type NativeStackHeaderProps } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { act } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { Text } from '../Text';
import { HeaderStack } from './HeaderStack';
import { LatarHeader } from './LatarHeader';
import { opsiHeaderStack } from './opsi-header-stack';

const LAYAR = { frame: { x: 0, y: 0, width: 412, height: 915 }, insets: { top: 28, right: 0, bottom: 0, left: 0 } };

function bukaGardu(opsi = {}) {
  renderRouter({
    _layout: () => (
      <Stack screenOptions={opsiHeaderStack}>
        <Stack.Screen name="index" options={{ title: 'Beranda' }} />
        <Stack.Screen name="gardu" options={{ title: 'Daftar Gardu', ...opsi }} />
      </Stack>
    ),
    index: () => null,
    gardu: () => null,
  });
  expect(screen.getByRole('heading', { name: 'Beranda' })).toBeOnTheScreen();
  expect(screen.queryByRole('button', { name: 'Kembali' })).toBeNull();
  act(() => router.push('/gardu'));
}

test('the first screen has no way back, the next one leads back to it', () => {
  bukaGardu();
  expect(screen.getByRole('heading', { name: 'Daftar Gardu' })).toBeOnTheScreen();
  fireEvent.press(screen.getByRole('button', { name: 'Kembali' }));
  expect(screen.getByRole('heading', { name: 'Beranda' })).toBeOnTheScreen();
});

test("a screen's own pieces replace title and back button, and get the tint", () => {
  const bagian = (peran: string) => (props: { tintColor?: unknown }) => (
    <Text>{`${peran} ${String(props.tintColor)}`}</Text>
  );
  const props = {
    back: { title: 'Beranda' },
    navigation: {},
    options: {
      title: 'Daftar Gardu',
      headerTintColor: 'red',
      headerTitle: bagian('judul'),
      headerLeft: bagian('kiri'),
      headerRight: bagian('kanan'),
    },
  } as unknown as NativeStackHeaderProps;
  render(
    <SafeAreaProvider initialMetrics={LAYAR}>
      <HeaderStack {...props} />
    </SafeAreaProvider>,
  );
  expect(screen.getAllByText(/./).map((teks): unknown => teks.props.children)).toEqual([
    'kiri red',
    'judul red',
    'kanan red',
  ]);
  expect(screen.queryByRole('button')).toBeNull();
});

test('a plain background is drawn once, under the header', () => {
  bukaGardu({ headerBackground: () => <LatarHeader warna="#123456" /> });
  expect(JSON.stringify(screen.toJSON()).split('"backgroundColor":"#123456"')).toHaveLength(2);
});
