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
