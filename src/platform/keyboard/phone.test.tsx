import { act, render, renderHook, screen } from '@testing-library/react-native';
import { createRef, type ReactNode } from 'react';
import { DeviceEventEmitter, Keyboard, TextInput } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import { useAutoFocus, useKeyboardHeight } from './index';

const outside = createRef<TextInput>();
const Field = () => <TextInput testID="field" {...useAutoFocus(true, outside)} />;

test('an input of a modal, which has the focus but no keyboard, gets the focus again until that is there', () => {
  jest.useFakeTimers();
  const isVisible = jest.spyOn(Keyboard, 'isVisible').mockReturnValue(false);
  render(<Field />);
  expect(screen.getByTestId('field').props.autoFocus).toBe(true);
  jest.spyOn(outside.current!, 'isFocused').mockReturnValue(true);
  const focus = jest.spyOn(outside.current!, 'focus');
  focus.mockImplementation(() => isVisible.mockReturnValue(true));

  jest.advanceTimersByTime(499);
  expect(focus).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1000);
  expect(focus).toHaveBeenCalledTimes(1);
});

test('a keyboard that has come up and was closed does not come back by itself', () => {
  jest.useFakeTimers();
  jest.spyOn(Keyboard, 'isVisible').mockReturnValue(false);
  render(<Field />);
  jest.spyOn(outside.current!, 'isFocused').mockReturnValue(true);
  const focus = jest.spyOn(outside.current!, 'focus').mockClear();
  for (const event of ['keyboardDidShow', 'keyboardDidHide']) {
    act(() => void DeviceEventEmitter.emit(event, { endCoordinates: { height: 250 } }));
  }
  jest.advanceTimersByTime(2000);
  expect(focus).not.toHaveBeenCalled();
});

test('an input that goes gives the focus back, while the toolkit still knows it', () => {
  const { unmount } = render(<Field />);
  const blur = jest.spyOn(outside.current!, 'blur').mockClear();
  unmount();
  expect(blur).toHaveBeenCalledTimes(1);
});

test('the keyboard covers the navigation bar too, behind which the screens reach', () => {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <SafeAreaInsetsContext value={{ top: 24, right: 0, bottom: 48, left: 0 }}>{children}</SafeAreaInsetsContext>
  );
  const { result } = renderHook(useKeyboardHeight, { wrapper });
  const heights = [result.current];
  for (const [event, height] of [
    ['keyboardDidShow', 250],
    ['keyboardDidHide', 0],
  ] as const) {
    act(() => void DeviceEventEmitter.emit(event, { endCoordinates: { height } }));
    heights.push(result.current);
  }
  expect(heights).toEqual([0, 298, 0]);
});
