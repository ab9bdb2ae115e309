import type { RefObject } from 'react';
import type { View } from 'react-native';

// What a browser needs on top. On a phone the modal's own window and the gesture library do all of it.

/** Props that keep a tap in the sheet from reaching what its owner stands in. */
export const TAHAN_KLIK = {};

/** Keeps what lies behind a sheet from screen readers and the keyboard. */
export function useLatarTertutup(): void {}

/** Brings the focus into the sheet, and keeps a drag with the mouse from ending as a click. */
export function useLembarPeramban(_lembar: RefObject<View | null>): void {}

/** After a fling that closed the sheet, keeps the next tap from being lost. */
export function useGrabberPeramban(_area: RefObject<View | null>): void {}
