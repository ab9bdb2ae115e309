import { act, renderHook } from '@testing-library/react-native';

import { adaSheetTerpasang, setelahSheetTertutup, useSheetTerpasang } from './antrean-sheet';

beforeEach(() => jest.useFakeTimers());

function sheet(visible: boolean) {
  const { result, rerender, unmount } = renderHook(useSheetTerpasang, { initialProps: visible });
  return { tampil: () => result.current, setVisible: (baru: boolean) => rerender(baru), unmount };
}
const lewat = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test('what follows a sheet waits until its modal has gone', () => {
  const lama = sheet(true);
  const rute = jest.fn();
  lama.setVisible(false);
  setelahSheetTertutup(rute);
  const baru = sheet(false);
  baru.setVisible(true);

  lewat(259);
  expect([lama.tampil(), adaSheetTerpasang()]).toEqual([true, true]);
  lewat(1);
  expect([lama.tampil(), adaSheetTerpasang()]).toEqual([false, false]);
  lewat(59);
  expect([baru.tampil(), rute.mock.calls.length]).toEqual([false, 0]);
  lewat(1);
  expect([baru.tampil(), rute.mock.calls.length]).toEqual([true, 1]);
  baru.unmount();
});

test('nothing is waited for when no sheet closes, but never does it happen at once', () => {
  const rute = jest.fn();
  setelahSheetTertutup(rute);
  expect(rute).not.toHaveBeenCalled();
  lewat(0);
  expect(rute).toHaveBeenCalledTimes(1);
});

test('it also waits for a sheet that React closes a moment after its owner did', () => {
  const lama = sheet(true);
  const rute = jest.fn();
  setelahSheetTertutup(rute);
  setTimeout(() => lama.setVisible(false), 0);
  jest.advanceTimersByTime(1);
  lewat(259);
  expect(rute).not.toHaveBeenCalled();
  lewat(60);
  expect(rute).toHaveBeenCalledTimes(1);
});

test('a sheet that opens again while it closes lets the others go on', () => {
  const lama = sheet(true);
  const rute = jest.fn();
  lama.setVisible(false);
  setelahSheetTertutup(rute);
  lewat(200);
  lama.setVisible(true);
  expect(rute).toHaveBeenCalledTimes(1);
  lewat(1000);
  expect(lama.tampil()).toBe(true);
  lama.unmount();
});

test('a sheet that is no longer wanted when its turn comes stays away', () => {
  const lama = sheet(true);
  const baru = sheet(false);
  lama.setVisible(false);
  baru.setVisible(true);
  lewat(100);
  baru.setVisible(false);
  lewat(1000);
  expect(baru.tampil()).toBe(false);
});

test('a screen that goes away with its closing sheet holds up nobody', () => {
  const lama = sheet(true);
  const rute = jest.fn();
  lama.setVisible(false);
  setelahSheetTertutup(rute);
  lewat(10);
  lama.unmount();
  expect(adaSheetTerpasang()).toBe(false);
  lewat(60);
  expect(rute).toHaveBeenCalledTimes(1);
});
