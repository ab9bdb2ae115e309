import { act, fireEvent, screen } from '@testing-library/react-native';
import { router, Stack, type Href } from 'expo-router';
import { Text, View } from 'react-native';

import { Sentuh } from '@/shared/ui/Sentuh';
import { SisaKetukan } from '@/shared/ui/SisaKetukan';
import { advance } from '@/testing/clock';
import { renderScreen } from '@/testing/render';

import { SisaKetukanLayar } from './SisaKetukanLayar';

test('a tap is held at the change of screen that it has caused, and not when its user goes back later', async () => {
  const Layout = () => (
    <>
      <Stack />
      <SisaKetukanLayar />
    </>
  );
  const daftar = (
    <Sentuh onPress={() => router.push('/rincian' as Href)}>
      <Text>Buka</Text>
    </Sentuh>
  );
  const { getPathname } = renderScreen(daftar, { routes: { _layout: Layout, rincian: () => null } });
  const ditahan = () => screen.UNSAFE_getByType(SisaKetukan).findAllByType(View).length > 0;
  fireEvent.press(screen.getByText('Buka'), { nativeEvent: { pageX: 100, pageY: 200 } });
  await advance();
  expect([getPathname(), ditahan()]).toEqual(['/rincian', true]);
  await advance(350);
  expect(ditahan()).toBe(false);

  act(() => router.back());
  await advance();
  expect([getPathname(), ditahan()]).toEqual(['/', false]);
});
