import type { KeepFocus, UseKeyboardHeight } from './types';

/** The page asks the browser to shrink it above the keyboard (`public/index.html`), so nothing is covered. */
export const useKeyboardHeight: UseKeyboardHeight = () => 0;

export const KEEP_FOCUS: KeepFocus = { onMouseDown: (press) => press.preventDefault() };
