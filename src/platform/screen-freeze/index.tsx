import type { ScreenLayout } from './types';

/** For a stack's `screenLayout`. The phone's stack freezes covered screens itself, asked by its option `freezeOnBlur`. */
export const freezeCovered: ScreenLayout | undefined = undefined;
