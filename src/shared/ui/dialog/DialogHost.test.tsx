import { fireEvent, screen, within } from '@testing-library/react-native';
import { ScrollView, StyleSheet, View } from 'react-native';

import { advance, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { SisaKetukan } from '../SisaKetukan';
import { showDialog, useDialogs } from './dialog';

afterEach(() => useDialogs.setState({ waiting: [] }));

test('a second tap on the button of one dialog answers no other that has waited behind it', async () => {
  stopClock();
  showDialog('Foto gagal dibaca');
  showDialog('Draft gagal disimpan');
  renderPiece(<View />);
  await advance(1000);
  fireEvent.press(screen.getByRole('button', { name: 'OK' }), { nativeEvent: { pageX: 100, pageY: 200 } });
  const ditahan = () => screen.UNSAFE_getByType(SisaKetukan).findAllByType(View).length > 0;
  expect([screen.queryByText('Draft gagal disimpan') !== null, ditahan()]).toEqual([true, true]);
  await advance(400);
  expect(ditahan()).toBe(false);
});

test.each([
  ['would throw something away', 'destructive', 400],
  ['would not', undefined, 300],
] as const)('where the answer to a question %s, taps are held for as long as it needs', async (_, kind, ms) => {
  stopClock();
  showDialog('Isian belum disimpan', undefined, [
    { label: 'Lanjut isi', kind: 'cancel' },
    { label: 'Keluar', kind },
  ]);
  renderPiece(<View />);
  const penahan = () => screen.UNSAFE_getByType(SisaKetukan).findAllByType(View)[0];
  await advance(ms - 1);
  expect(StyleSheet.flatten(penahan()?.props.style)).toMatchObject({ top: 0, right: 0, bottom: 0, left: 0 });
  await advance(1);
  expect(penahan()).toBeUndefined();
});

test('a message that is longer than the screen scrolls, and its buttons stay in sight', () => {
  showDialog('Versi 2.0 tersedia', 'Perbaikan\n'.repeat(40));
  renderPiece(<View />);
  const gulir = within(screen.UNSAFE_getByType(ScrollView));
  expect([gulir.queryByText(/Perbaikan/) !== null, gulir.queryByRole('button')]).toEqual([true, null]);
});
