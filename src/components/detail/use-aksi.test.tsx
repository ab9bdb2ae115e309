import { act, renderHook } from '@testing-library/react-native';
import { NavigationContext } from 'expo-router/react-navigation';
import type { PropsWithChildren } from 'react';

import { HttpError } from '@/shared/api/http';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { signIn } from '@/testing/sign-in';

import { useAksi } from './use-aksi';

test.each([
  [401, null],
  [500, 'Server sibuk'],
])(
  'after an action has met a %i and its user has typed the password again, the page says %j',
  async (status, pesan) => {
    signIn('u1', { sesiServer: false });
    const { result } = renderHook(() => useAksi());
    const data = { error: 'Server sibuk' };
    const gagal = new HttpError(data.error, { method: 'PATCH', path: '/', headers: new Headers() }, { status, data });
    await act(() => result.current.jalankanAman(() => Promise.reject(gagal)));
    expect(result.current.galat).toBeTruthy();
    act(() => signIn('u1'));
    expect(result.current.galat).toBe(pesan);
  },
);

test.each([
  ['is told which report it was about', 'u1', ['ROW-1: Tidak ada sinyal']],
  ['is told nothing once somebody else has signed in', 'u2', []],
])('who leaves the screen before an action fails %s', async (_, kemudian, pesan) => {
  signIn('u1');
  const { result, unmount } = renderHook(() => useAksi({ idLaporan: 'ROW-1' }));
  let gagal = (_: Error) => {};
  const kerja = () => new Promise((_, reject) => (gagal = reject));
  act(() => void result.current.jalankanAman(kerja));
  unmount();
  signIn(kemudian);
  await act(() => Promise.resolve(gagal(new Error('Tidak ada sinyal'))));
  expect(useDialogs.getState().waiting.map(({ message }) => message)).toEqual(pesan);
  useDialogs.setState({ waiting: [] });
});

test('who has opened another screen over a record reads which one was deleted, and that screen stays open', () => {
  const navigation = { isFocused: () => false };
  const wrapper = ({ children }: PropsWithChildren) => (
    <NavigationContext value={navigation as never}>{children}</NavigationContext>
  );
  const { result } = renderHook(() => useAksi({ idLaporan: 'ROW-1' }), { wrapper });
  result.current.kabarkanTerhapus({ judul: 'Berhasil', pesan: 'Laporan telah dihapus.', daftar: '/' });
  const buttons = [{ label: 'OK', onPress: undefined }];
  const dialog = { title: 'Berhasil', message: 'ROW-1: Laporan telah dihapus.', buttons };
  expect(useDialogs.getState().waiting).toEqual([dialog]);
  useDialogs.setState({ waiting: [] });
});
