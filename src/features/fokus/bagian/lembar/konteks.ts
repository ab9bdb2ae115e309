import { createContext, use, type RefObject } from 'react';
import type { LayoutChangeEvent, View } from 'react-native';
import type { PanGesture } from 'react-native-gesture-handler';

type SaatTataLetak = (event: LayoutChangeEvent) => void;

interface IsiKonteks {
  /** The drag of the sheet. */
  tarikan: PanGesture;
  laporIntip: SaatTataLetak;
  laporBatasRingkas: SaatTataLetak;
  perlihatkan: (baris: RefObject<View | null>) => void;
  tahan: () => void;
}

export const KonteksLembarAntrean = createContext<IsiKonteks | null>(null);

/** For the `onLayout` of what the smallest stop shows at its lower end: the first row, or the text of an empty list. */
export const useLaporIntip = (): SaatTataLetak | undefined => use(KonteksLembarAntrean)?.laporIntip;

/** For the `onLayout` of the head's first line. The smallest stop then shows nothing below it. */
export const useLaporBatasRingkas = (): SaatTataLetak | undefined => use(KonteksLembarAntrean)?.laporBatasRingkas;

/** Scrolls the list up as far as the highlighted row reaches below the screen. */
export const usePerlihatkan = (): IsiKonteks['perlihatkan'] | undefined => use(KonteksLembarAntrean)?.perlihatkan;

/**
 * For after the list was put in another order, which each step of the user can do. The highlighted row then stays where it was on
 * the screen, so that no finger on its way to a button of that row meets another one.
 */
export const useTahanSorot = (): IsiKonteks['tahan'] | undefined => use(KonteksLembarAntrean)?.tahan;
