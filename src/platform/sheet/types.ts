import type { RefObject } from 'react';
import type { ScrollView, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

// What a sheet needs on top in a browser. On a phone the modal's own window and the gesture library do all of it.

/** In pixels. */
export interface DragLimits {
  /** A finger moves this far down before it drags... */
  down: number;
  /** ...and no drag begins once it has moved this far sideways. */
  sideways: number;
}

/** A sheet under a finger. Distances are pixels downwards from where the finger began, speeds pixels per second. */
export interface SheetDrag {
  /** How far the list in the sheet is scrolled. */
  scrollY: SharedValue<number>;
  /** A sheet at rest doesn't follow the finger. */
  setAtRest: (atRest: boolean) => void;
  begin: (distance: number) => void;
  follow: (distance: number) => void;
  /** Closes the sheet or lets it spring back. */
  release: (distance: number, speed: number) => void;
  springBack: (speed: number) => void;
}

/** Props that keep a tap in the sheet from reaching what its owner stands in. */
export interface KeepClicks {
  onClick?: (click: { stopPropagation: () => void }) => void;
}

/** Keeps what lies behind a sheet from screen readers and the keyboard. */
export type UseCoveredApp = () => void;

/** Brings the focus into the sheet, and keeps a drag with the mouse from ending as a click. */
export type UseSheetElement = (sheet: RefObject<View | null>, limits: DragLimits) => void;

/** After a fling that closed the sheet, keeps the next tap from being lost. */
export type UseGrabberElement = (grabber: RefObject<View | null>) => void;

/** Lets the finger that scrolled a list to its top go on with the sheet. */
export type UseListTouch = (list: ScrollView | null, drag: SheetDrag, limits: DragLimits) => void;
