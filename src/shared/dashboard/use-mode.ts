import { startTransition, useCallback, useEffect, useState } from 'react';

import { keyValueStore } from '@/platform/key-value';

const abaikan = () => {};

/**
 * One of two ways to show something, remembered on the phone. It starts as the first until the stored one has been read;
 * a choice made before that wins. The store's failures are ignored: the mode is only a convenience.
 */
function useModeTersimpan<Mode extends string>(kunci: string, awal: Mode, lain: Mode): [Mode, (mode: Mode) => void] {
  const [mode, setMode] = useState<Mode | null>(null);
  useEffect(() => {
    keyValueStore.get(kunci).then((tersimpan) => {
      if (tersimpan === lain) setMode((kini) => kini ?? lain);
    }, abaikan);
  }, [kunci, lain]);

  const pilih = useCallback(
    (baru: Mode) => {
      // The screen goes on answering while a long list is built anew.
      startTransition(() => setMode(baru));
      keyValueStore.set(kunci, baru).catch(abaikan);
    },
    [kunci],
  );
  return [mode ?? awal, pilih];
}

export type ModeDaftar = 'list' | 'grid';
export type ModeGrafik = 'batang' | 'kalender';

/** Rows or a photo grid, for all lists together. */
export function useModeDaftar() {
  return useModeTersimpan<ModeDaftar>('dorirur.daftar.mode', 'list', 'grid');
}

/** Bars or a heat map, for all dashboards together. */
export function useModeGrafik() {
  return useModeTersimpan<ModeGrafik>('dorirur.dasbor.modeGrafik', 'batang', 'kalender');
}
