import { use, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { Keyboard, type TextInput, type ViewStyle } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import type { AlignedInput, KeepFocus, UseAutoFocus, UseKeyboardHeight } from './types';

/** By then the keyboard has come up, if it comes by itself. The second one is for slow phones. */
const LOOK_AGAIN_MS = [500, 1200];

export const useKeyboardHeight: UseKeyboardHeight = () => {
  const [height, setHeight] = useState(0);
  const navigationBar = use(SafeAreaInsetsContext)?.bottom ?? 0;
  useEffect(() => {
    const listeners = [
      Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => setHeight(endCoordinates.height)),
      Keyboard.addListener('keyboardDidHide', () => setHeight(0)),
    ];
    return () => listeners.forEach((listener) => listener.remove());
  }, []);
  // React Native measures from the system's navigation bar up, but the screens reach below that.
  return height && height + navigationBar;
};

/**
 * In a modal the input has the focus before the window is in front, and Android then shows no keyboard, also later. So it
 * gets the focus once more.
 *
 * An input that goes while it has the focus gives it back first. Otherwise Android hands it on, with the keyboard, to
 * any other input on the screen, and what is typed next lands there.
 */
export const useAutoFocus: UseAutoFocus = (autoFocus, ref) => {
  const input = useRef<TextInput>(null);
  useImperativeHandle(ref, () => input.current!, []);
  useLayoutEffect(() => () => input.current?.blur(), []);
  const [isWanted] = useState(autoFocus);
  useEffect(() => {
    if (!isWanted) return;
    const timers = LOOK_AGAIN_MS.map((ms) =>
      setTimeout(() => {
        if (!input.current?.isFocused() || Keyboard.isVisible()) return;
        input.current.blur();
        input.current.focus();
      }, ms),
    );
    const stop = () => timers.forEach(clearTimeout);
    // Whoever closes it after that doesn't want it back.
    const shown = Keyboard.addListener('keyboardDidShow', stop);
    return () => {
      stop();
      shown.remove();
    };
  }, [isWanted]);
  return { autoFocus, ref: input };
};

/**
 * Android lays a single line out over a width without end. Text in its middle or at its right then counts as scrolled sideways, and the
 * input keeps every swipe. One that may have several lines is only as wide as its box.
 */
export const ALIGNED_INPUT: AlignedInput = {
  multiline: true,
  submitBehavior: 'blurAndSubmit',
  textAlignVertical: 'center',
};

/** On a phone `keyboardShouldPersistTaps` of the scroll views does this. */
export const KEEP_FOCUS: KeepFocus = {};

/** Cuts off what reaches out of a view, and stays in place when something in the hidden part gets the focus. */
export const CLIPPED: ViewStyle = { overflow: 'hidden' };
