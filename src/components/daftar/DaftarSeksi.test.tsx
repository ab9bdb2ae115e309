import { act, render, screen } from '@testing-library/react-native';
import { startTransition, use } from 'react';
import { Freeze } from 'react-freeze';
import { ScrollView } from 'react-native';

import type { Seksi } from '@/shared/dashboard/seksi';
import { Text } from '@/shared/ui/Text';

import { DaftarSeksi } from './DaftarSeksi';

type Isi = Seksi<{ id: string }>[];

const BANYAK: Isi = Array.from({ length: 40 }, (_, n) => ({ title: `Hari ${n}`, data: [{ id: `Baris ${n}` }] }));
const TAK_PERNAH = new Promise<null>(() => {});
const Tertahan = () => use(TAK_PERNAH);

/** A component that waits is only allowed inside an `act` that is awaited. */
const lakukan = (aksi: () => void) => act(() => Promise.resolve(aksi()));

const daftar = (seksi: Isi, { tertahan = false } = {}) => (
  <>
    <DaftarSeksi seksi={seksi} kepala={({ title }) => <Text>{title}</Text>} baris={({ id }) => <Text>{id}</Text>} />
    {tertahan && <Tertahan />}
  </>
);

test('a list stays where it was scrolled to while a record is open over it, and shows another choice from its top', async () => {
  const scrollTo = jest.spyOn(ScrollView.prototype as unknown as { scrollTo: (to: object) => void }, 'scrollTo');
  const layar = (saringan: string, tertutup = false) => (
    <Freeze freeze={tertutup}>
      <DaftarSeksi seksi={BANYAK} saringan={saringan} baris={({ id }) => <Text>{id}</Text>} />
    </Freeze>
  );
  render(layar('semua'));
  const { onScroll } = screen.UNSAFE_getByType(ScrollView).props as { onScroll: (acara: object) => void };
  await lakukan(() => onScroll({ nativeEvent: { contentOffset: { x: 0, y: 100 } } }));
  await lakukan(() => screen.rerender(layar('semua', true)));
  await lakukan(() => screen.rerender(layar('semua')));
  const keAtas = { x: 0, y: 0, animated: false };
  expect(scrollTo).not.toHaveBeenCalledWith(keAtas);
  await lakukan(() => screen.rerender(layar('pending')));
  expect(scrollTo).toHaveBeenLastCalledWith(keAtas);
});

test('a list can be scrolled while a deferred drawing with fewer rows is paused', async () => {
  render(daftar(BANYAK));
  await lakukan(() => startTransition(() => screen.rerender(daftar(BANYAK.slice(0, 1), { tertahan: true }))));
  const { onScroll } = screen.UNSAFE_getByType(ScrollView).props as { onScroll: (acara: object) => void };
  await lakukan(() => onScroll({ nativeEvent: { contentOffset: { x: 0, y: 100 } } }));
  expect(screen.getByText('Baris 2')).toBeVisible();
});
