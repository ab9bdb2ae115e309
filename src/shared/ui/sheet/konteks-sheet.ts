import { createContext } from 'react';
import type { ScrollView } from 'react-native';
import type { NativeGesture } from 'react-native-gesture-handler';
import type { SharedValue } from 'react-native-reanimated';

/** What a list inside a sheet needs to share one finger with the sheet's drag. */
export interface IsiKonteksSheet {
  native: NativeGesture;
  scrollY: SharedValue<number>;
  /** Free space that the last row needs under it. */
  jarakBawah: number;
  /** Registers the sheet's list. Returns the function that unregisters it. */
  daftarGulir: (gulir: ScrollView | null) => () => void;
}

/** It is provided only by a sheet that can be dragged anywhere. */
export const KonteksSheet = createContext<IsiKonteksSheet | null>(null);
