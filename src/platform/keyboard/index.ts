import { use, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { Keyboard, type TextInput, type ViewStyle } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import type { KeepFocus, UseAutoFocus, UseKeyboardHeight } from './types';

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
 */
export const useAutoFocus: UseAutoFocus = (autoFocus, ref) => {
  const input = useRef<TextInput>(null);
  useImperativeHandle(ref, () => input.current!, []);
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
    return () => timers.forEach(clearTimeout);
  }, [isWanted]);
  return { autoFocus, ref: input };
};

/** On a phone `keyboardShouldPersistTaps` of the scroll views does this. */
export const KEEP_FOCUS: KeepFocus = {};

/** Cuts off what reaches out of a view, and stays in place when something in the hidden part gets the focus. */
export const CLIPPED: ViewStyle = { overflow: 'hidden' };
