import { fireEvent, screen } from '@testing-library/react-native';
import { router, Stack, type Href } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { act, type ReactElement } from 'react';

import { Text } from '../Text';
import { LayarHeader } from './LayarHeader';

function buka(layar: ReactElement, initialUrl = '/form') {
  renderRouter(
    {
      _layout: () => <Stack screenOptions={{ headerShown: false }} />,
      index: () => <Text>Beranda</Text>,
      gardu: () => <Text>Daftar Gardu</Text>,
      form: () => layar,
    },
    { initialUrl },
  );
}

const tekanKembali = () => fireEvent.press(screen.getByRole('button', { name: 'Kembali' }));

test.each<[Href | undefined, string]>([
  ['/gardu', 'Daftar Gardu'],
  [undefined, 'Beranda'],
])('without a screen before it, "Kembali" (%s) puts "%s" in its place', (kembaliKe, layar) => {
  buka(<LayarHeader judul="Gardu Baru" kembaliKe={kembaliKe} />);
  tekanKembali();
  expect(screen.getByText(layar)).toBeOnTheScreen();
  expect(router.canGoBack()).toBe(false);
});

test('with a screen before it, "Kembali" returns to that', () => {
  buka(<LayarHeader judul="Gardu Baru" kembaliKe={'/gardu'} />, '/');
  act(() => router.push('/form' as Href));
  tekanKembali();
  expect(screen.getByText('Beranda')).toBeOnTheScreen();
});

test('a handler of its own goes first', () => {
  const onKembali = jest.fn();
  buka(<LayarHeader judul="Gardu Baru" onKembali={onKembali} />);
  tekanKembali();
  expect(onKembali).toHaveBeenCalledTimes(1);
  expect(screen.getByText('Gardu Baru')).toBeOnTheScreen();
});

test.each([
  ['', ['Gardu Baru']],
  ['Agustus', ['Gardu Baru', 'Agustus']],
  [<Text key="galat">Gagal dimuat</Text>, ['Gardu Baru', 'Gagal dimuat']],
])('title and subtitle read %#', (subjudul, baris) => {
  buka(<LayarHeader judul="Gardu Baru" subjudul={subjudul} tanpaKembali />);
  expect(screen.getAllByText(/./).map((teks): unknown => teks.props.children)).toEqual(baris);
  expect(screen.queryByRole('button')).toBeNull();
});
