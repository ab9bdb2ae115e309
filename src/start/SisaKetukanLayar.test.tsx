import { act, fireEvent, screen } from '@testing-library/react-native';
import { router, Stack, type Href } from 'expo-router';
import { useState, type ReactElement } from 'react';
import { Text, View } from 'react-native';

import { LembarDraf } from '@/components/form/draf/LembarDraf';
import { formDraft } from '@/shared/form/draft';
import { Sentuh } from '@/shared/ui/Sentuh';
import { SisaKetukan } from '@/shared/ui/SisaKetukan';
import { advance, advanceUntil } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';

import { SisaKetukanLayar } from './SisaKetukanLayar';

const ditahan = () => screen.UNSAFE_getByType(SisaKetukan).findAllByType(View).length > 0;

function tampilkan(layar: ReactElement, tujuan: string) {
  const Layout = () => (
    <>
      <Stack />
      <SisaKetukanLayar />
    </>
  );
  return renderScreen(layar, { routes: { _layout: Layout, [tujuan]: () => null } });
}

const ketuk = (name: string) =>
  fireEvent.press(screen.getByRole('button', { name }), { nativeEvent: { pageX: 100, pageY: 200 } });

test('a tap is held at the change of screen that it has caused, and not when its user goes back later', async () => {
  const daftar = (
    <Sentuh onPress={() => router.push('/rincian' as Href)}>
      <Text>Buka</Text>
    </Sentuh>
  );
  const { getPathname } = tampilkan(daftar, 'rincian');
  ketuk('Buka');
  await advance();
  expect([getPathname(), ditahan()]).toEqual(['/rincian', true]);
  await advance(350);
  expect(ditahan()).toBe(false);

  act(() => router.back());
  await advance();
  expect([getPathname(), ditahan()]).toEqual(['/', false]);
});

function SemuaDraf() {
  const [visible, setVisible] = useState(true);
  return <LembarDraf visible={visible} onClose={() => setVisible(false)} userId="u1" />;
}

const BarisDraf = () => (
  <Sentuh aria-label="Buka draft Tiang miring" onPress={() => router.push('/temuan/create')}>
    <Text>Tiang miring</Text>
  </Sentuh>
);

test.each([
  ['the sheet of all drafts', SemuaDraf],
  ['any other list', BarisDraf],
])('a second tap on a draft in %s doesn’t reach its form after 0.7 seconds, and does after one', async (_, Daftar) => {
  await emptyPhone();
  await formDraft.save('temuan', 'u1', { title: 'Tiang miring', data: {} });
  const { getPathname } = tampilkan(<Daftar />, 'temuan/create');
  await advanceUntil(() => screen.queryByText('Tiang miring'));
  ketuk('Buka draft Tiang miring');
  await advance(700);
  expect([getPathname(), ditahan()]).toEqual(['/temuan/create', true]);
  await advance(300);
  expect(ditahan()).toBe(false);
});
