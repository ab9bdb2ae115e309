import { createContext, use, useLayoutEffect, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

/** What a tab can ask of its `LayarDaftar`. It never changes, so using it redraws nothing. */
export interface KendaliLayar {
  pindahTab: (key: string) => void;
  /** The `onScroll` of a tab's scroll view. */
  saatGulir: (acara: NativeSyntheticEvent<NativeScrollEvent>) => void;
  /** The number of active filters, or null when the tab has no filter sheet. */
  setJumlahFilter: (jumlah: number | null) => void;
  setFilterBuka: (buka: boolean) => void;
}

export const KonteksKendali = createContext<KendaliLayar | null>(null);
/** A context of its own, so that opening the sheet redraws only the filter bar. */
export const KonteksFilterBuka = createContext(false);

/** Null outside a `LayarDaftar`. */
export function useKendaliLayar(): KendaliLayar | null {
  return use(KonteksKendali);
}

/**
 * Whether a filter sheet is open. While its owner is mounted in a `LayarDaftar`, the header shows the button that opens
 * it, with this count. Elsewhere `diHeader` is false, and the owner draws a button itself.
 */
export function useLembarFilter(jumlah: number) {
  const kendali = useKendaliLayar();
  const bukaDariHeader = use(KonteksFilterBuka);
  const [bukaSendiri, setBukaSendiri] = useState(false);
  useLayoutEffect(() => {
    kendali?.setJumlahFilter(jumlah);
    return () => kendali?.setJumlahFilter(null);
  }, [kendali, jumlah]);
  return kendali
    ? { diHeader: true, buka: bukaDariHeader, setBuka: kendali.setFilterBuka }
    : { diHeader: false, buka: bukaSendiri, setBuka: setBukaSendiri };
}
