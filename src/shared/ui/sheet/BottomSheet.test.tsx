import { act, fireEvent, renderHook, screen } from '@testing-library/react-native';
import { useState, type ReactElement } from 'react';
import { DeviceEventEmitter, Modal, StyleSheet, Text, View } from 'react-native';
import { State, type PanGesture } from 'react-native-gesture-handler';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';
import { getAnimatedStyle } from 'react-native-reanimated';

import { advance } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import { SisaKetukan } from '../SisaKetukan';
import { BottomSheet, type BottomSheetProps } from './BottomSheet';
import { SheetScrollView } from './SheetScrollView';
import { useGerakSheet } from './use-gerak-sheet';

const onClose = jest.fn();

function Pemilik({ menolak = false, ...props }: Partial<BottomSheetProps> & { menolak?: boolean }) {
  const [visible, setVisible] = useState(true);
  const tutup = () => {
    onClose();
    if (!menolak) setVisible(false);
  };
  return (
    <BottomSheet visible={visible} onClose={tutup} {...props}>
      {props.children ?? <Text>isi</Text>}
    </BottomSheet>
  );
}

const lembar = () => screen.UNSAFE_getAllByProps({ tabIndex: -1 }).at(-1)!;
const letak = () => getAnimatedStyle(lembar()) as { transform: [{ translateY: number }] };
const ketukDiLuar = () =>
  fireEvent(screen.UNSAFE_getByProps({ 'aria-hidden': true }), 'responderRelease', {
    preventDefault: () => {},
    nativeEvent: { pageX: 100, pageY: 200 },
  });
/** Whether something lies over its content and takes the taps. */
const terselubung = () =>
  screen.UNSAFE_queryAllByProps({ collapsable: false, style: StyleSheet.absoluteFill }).length > 0;
const beriTinggi = (height: number) => fireEvent(lembar(), 'layout', { nativeEvent: { layout: { height } } });

async function tarik(jarak: number) {
  act(() =>
    fireGestureHandler(getByGestureTestId('tarik-sheet'), [
      { state: State.BEGAN, translationY: 0 },
      { state: State.ACTIVE, translationY: 0 },
      { translationY: jarak },
      { state: State.END, translationY: jarak, velocityY: 0 },
    ]),
  );
  await advance(0);
}

function buka(props: Parameters<typeof Pemilik>[0] = {}) {
  renderPiece(<Pemilik {...props} />);
}

beforeEach(() => {
  jest.useFakeTimers();
  onClose.mockClear();
});

test('a tap beside the sheet closes it, except while it opens or changes its height', async () => {
  buka();
  beriTinggi(300);
  await advance(599);
  ketukDiLuar();
  expect(onClose).not.toHaveBeenCalled();

  await advance(1);
  beriTinggi(302);
  beriTinggi(305);
  await advance(449);
  ketukDiLuar();
  expect(onClose).not.toHaveBeenCalled();

  await advance(1);
  ketukDiLuar();
  await advance(260);
  expect(screen.queryByText('isi')).toBeNull();
});

test('while it slides out, neither a tap on it nor one beside it counts', async () => {
  const pilih = jest.fn();
  buka({ children: <Text onPress={pilih}>pilihan</Text> });
  await advance(1000);
  fireEvent.press(screen.getByText('pilihan'));
  ketukDiLuar();

  fireEvent.press(screen.getByText('pilihan'));
  ketukDiLuar();
  expect([pilih.mock.calls.length, onClose.mock.calls.length]).toEqual([1, 1]);
});

test('until it has slid in, something over its content takes the taps, also when a drag comes in between', async () => {
  buka();
  await advance(100);
  expect(terselubung()).toBe(true);
  await tarik(50);
  await advance(1000);
  expect(terselubung()).toBe(false);
});

test('it takes taps as soon as it stands still to the eye, before its spring has come to rest', async () => {
  buka();
  while (letak().transform[0].translateY >= 8) await advance(16);
  await advance(0);
  expect(letak().transform[0].translateY).toBeGreaterThan(0);
  expect(terselubung()).toBe(false);
});

test('opened again at once, it takes no taps until it rests, whatever its last opening still reports', async () => {
  const { result, rerender } = renderHook((terbuka: boolean) => useGerakSheet(terbuka, onClose), {
    initialProps: true,
  });
  await advance(1000);
  rerender(false);
  act(() => result.current.setDiam(true));
  rerender(true);
  expect(result.current).toMatchObject({ diam: false, sampai: false });
  await advance(1000);
  expect(result.current).toMatchObject({ diam: true, sampai: true });
});

test('once it has gone, its place is held only for a late second tap', async () => {
  renderPiece(
    <>
      <Pemilik />
      <SisaKetukan />
    </>,
  );
  const ditahan = () => screen.UNSAFE_getByType(SisaKetukan).findAllByType(View).length > 0;
  await advance(600);
  ketukDiLuar();
  await advance(260);
  expect([screen.queryByText('isi'), ditahan()]).toEqual([null, true]);
  await advance(100);
  expect(ditahan()).toBe(false);
});

test('a tap beside it closes it also when the clock was set back while it was open', async () => {
  buka();
  await advance(600);
  jest.setSystemTime(Date.now() - 3_600_000);
  ketukDiLuar();
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('the way back closes it at any time', () => {
  buka();
  fireEvent(screen.UNSAFE_getByType(Modal), 'requestClose');
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('dragged down far enough it closes', async () => {
  buka();
  await advance(600);
  await tarik(120);
  expect(onClose).not.toHaveBeenCalled();
  await tarik(121);
  await advance(260);
  expect(screen.queryByText('isi')).toBeNull();
});

test('it comes back when its owner keeps it open', async () => {
  buka({ menolak: true });
  await advance(600);
  await tarik(200);
  await advance(119);
  expect(letak().transform[0].translateY).toBeGreaterThan(200);
  await advance(600);
  expect(letak().transform[0].translateY).toBe(0);
});

test('the last row of a list that shares the drag can be scrolled clear of the lower edge', () => {
  const daftar = (
    <SheetScrollView testID="daftar" contentContainerStyle={{ paddingVertical: 10 }}>
      <Text>baris</Text>
    </SheetScrollView>
  );
  buka({ dragToClose: 'anywhere', children: daftar });
  expect(StyleSheet.flatten(screen.getByTestId('daftar').props.contentContainerStyle)).toMatchObject({
    paddingBottom: 44,
  });
  // Otherwise it would take the first tap while a field below the sheet has the focus.
  expect(screen.getByTestId('daftar').props.keyboardShouldPersistTaps).toBe('handled');
});

test('above the keyboard it leaves no room for the bar that this covers', () => {
  buka({ dragToClose: 'anywhere', children: <SheetScrollView testID="daftar" /> });
  act(() => void DeviceEventEmitter.emit('keyboardDidShow', { endCoordinates: { height: 250 } }));
  expect(StyleSheet.flatten(screen.getByTestId('daftar').props.contentContainerStyle)).toMatchObject({
    paddingBottom: 16,
  });
});

test('a list that comes later than its sheet can be scrolled back up', async () => {
  const lembarDengan = (children: ReactElement) => (
    <BottomSheet visible onClose={onClose} dragToClose="anywhere">
      {children}
    </BottomSheet>
  );
  renderPiece(lembarDengan(<Text>Memuat…</Text>));
  await advance(0);
  screen.rerender(lembarDengan(<SheetScrollView />));
  await advance(0);
  const [pan, gulir] = ['tarik-sheet', 'gulir-sheet'].map((id) => getByGestureTestId(id) as PanGesture);
  expect(gulir!.config.simultaneousWith).toContain(pan!.handlerTag);
});

test('a list scrolls on once the finger has left it', async () => {
  renderPiece(
    <BottomSheet visible onClose={onClose} dragToClose="anywhere">
      <SheetScrollView />
    </BottomSheet>,
  );
  await advance(0);
  // Android alone ends the gesture there, unless it's told not to.
  expect(getByGestureTestId('gulir-sheet').config.shouldCancelWhenOutside).toBe(false);
});
