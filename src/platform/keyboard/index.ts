import { useEffect, useState } from 'react';
import { Keyboard, type ViewStyle } from 'react-native';

import type { KeepFocus, UseKeyboardHeight } from './types';

export const useKeyboardHeight: UseKeyboardHeight = () => {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const listeners = [
      Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => setHeight(endCoordinates.height)),
      Keyboard.addListener('keyboardDidHide', () => setHeight(0)),
    ];
    return () => listeners.forEach((listener) => listener.remove());
  }, []);
  return height;
};

/** On a phone `keyboardShouldPersistTaps` of the scroll views does this. */
export const KEEP_FOCUS: KeepFocus = {};

/** Cuts off what reaches out of a view, and stays in place when something in the hidden part gets the focus. */
export const CLIPPED: ViewStyle = { overflow: 'hidden' };
