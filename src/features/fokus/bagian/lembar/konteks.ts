import { createContext, use } from 'react';
import type { LayoutChangeEvent, View } from 'react-native';
import type { PanGesture } from 'react-native-gesture-handler';

type SaatTataLetak = (event: LayoutChangeEvent) => void;

interface IsiKonteks {
  /** The drag of the sheet. */
  tarikan: PanGesture;
  laporIntip: SaatTataLetak;
  laporBatasRingkas: SaatTataLetak;
  perlihatkan: (view: View | null) => void;
}

export const KonteksLembarAntrean = createContext<IsiKonteks | null>(null);

/** For the `onLayout` of what the smallest stop shows at its lower end: the first row, or the text of an empty list. */
export const useLaporIntip = (): SaatTataLetak | undefined => use(KonteksLembarAntrean)?.laporIntip;

/** For the `onLayout` of the head's first line. The smallest stop then shows nothing below it. */
export const useLaporBatasRingkas = (): SaatTataLetak | undefined => use(KonteksLembarAntrean)?.laporBatasRingkas;

/** Scrolls the list up as far as a part of it reaches below the screen. */
export const usePerlihatkan = (): IsiKonteks['perlihatkan'] | undefined => use(KonteksLembarAntrean)?.perlihatkan;
