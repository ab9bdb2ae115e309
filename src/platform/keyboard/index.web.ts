import type { ViewStyle } from 'react-native';

import type { AlignedInput, KeepFocus, UseAutoFocus, UseKeyboardHeight } from './types';

/** The page asks the browser to shrink it above the keyboard (`public/index.html`), so nothing is covered. */
export const useKeyboardHeight: UseKeyboardHeight = () => 0;

export const useAutoFocus: UseAutoFocus = (autoFocus, ref) => ({ autoFocus, ref });

export const ALIGNED_INPUT: AlignedInput = {};

export const KEEP_FOCUS: KeepFocus = { onMouseDown: (press) => press.preventDefault() };

/** With 'hidden' a browser scrolls the view to a focused control, and no finger can scroll it back. */
export const CLIPPED = { overflow: 'clip' } as unknown as ViewStyle;
