import { answerDialog, showDialog, useDialogs } from './dialog';

const shown = () => useDialogs.getState().waiting[0];

test('dialogs show one after the other, and each is answered once', () => {
  const leave = jest.fn();
  showDialog('Keluar?', undefined, [{ label: 'Keluar', onPress: leave }]);
  showDialog('Penyimpanan penuh');
  const first = shown()!;

  answerDialog(first, first.buttons[0]);
  expect(shown()?.title).toBe('Penyimpanan penuh');
  // The second touch of a quick double tap.
  answerDialog(first, first.buttons[0]);
  expect(shown()?.title).toBe('Penyimpanan penuh');
  expect(leave).toHaveBeenCalledTimes(1);

  answerDialog(shown()!);
  expect(shown()).toBeUndefined();
});

test('a double tap on a button that asks first asks once, and what is told is told each time', () => {
  const hapus = jest.fn();
  const tanya = (pesan: string) =>
    showDialog('Hapus laporan?', pesan, [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Hapus', kind: 'destructive', onPress: hapus },
    ]);
  for (const pesan of ['A dihapus.', 'A dihapus.', 'B dihapus.']) tanya(pesan);
  for (const _ of [1, 2]) showDialog('Gagal', 'Coba lagi.');
  expect(useDialogs.getState().waiting.map(({ message }) => message)).toEqual([
    ...['A dihapus.', 'B dihapus.', 'Coba lagi.', 'Coba lagi.'],
  ]);

  answerDialog(shown()!, shown()!.buttons[1]);
  tanya('A dihapus.');
  expect([hapus.mock.calls.length, useDialogs.getState().waiting.length]).toEqual([1, 4]);
});
