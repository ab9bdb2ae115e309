import { act, renderHook } from '@testing-library/react-native';
import { NavigationContext } from 'expo-router/react-navigation';
import type { PropsWithChildren } from 'react';

import { advance, stopClock } from '@/testing/clock';

import { useDialogs } from './dialog/dialog';
import { jalankanAksi } from './jalankan-aksi';
import { useSesudahTransisi } from './use-sesudah-transisi';

test('a failed action is shown under its title, and only a success tells its caller to go on', async () => {
  expect(await jalankanAksi(() => Promise.resolve(), 'Gagal')).toBe(true);
  expect(useDialogs.getState().waiting).toEqual([]);
  expect(await jalankanAksi(() => Promise.reject(new Error('Tidak ada sinyal')), 'Gagal menyimpan')).toBe(false);
  await jalankanAksi(() => Promise.reject(new Error('database or disk is full')), 'Sesi gagal dimulai');
  expect(useDialogs.getState().waiting).toMatchObject([
    { title: 'Gagal menyimpan', message: 'Tidak ada sinyal' },
    { title: 'Sesi gagal dimulai', message: 'Memori HP penuh. Kosongkan ruang penyimpanan, lalu coba lagi.' },
  ]);
});

test('heavy content waits for the screen to slide in, or for a moment without such an event', async () => {
  stopClock();
  let transisi: (event: object) => void = () => {};
  const navigation = { addListener: (_: string, dengar: typeof transisi) => ((transisi = dengar), () => {}) };
  const wrapper = ({ children }: PropsWithChildren) => (
    <NavigationContext value={navigation as never}>{children}</NavigationContext>
  );
  const geser = renderHook(useSesudahTransisi, { wrapper });
  act(() => transisi({ data: { closing: true } }));
  expect(geser.result.current).toBe(false);
  act(() => transisi({ data: { closing: false } }));
  expect(geser.result.current).toBe(true);

  const tanpaEvent = renderHook(useSesudahTransisi);
  await advance(449);
  expect(tanpaEvent.result.current).toBe(false);
  await advance(1);
  expect(tanpaEvent.result.current).toBe(true);
});
