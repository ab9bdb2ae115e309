import { useSyncExternalStore } from 'react';

import { appState } from '@/platform/app-state';

import { SECOND_MS } from './durasi';
import { sisaHariWita, todayWita } from './wita';

/** A timer may come a little early, and must not find the old day. */
const CADANGAN_MS = SECOND_MS;

function ikutiHari(kabari: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const tungguTengahMalam = () => {
    timer = setTimeout(() => {
      kabari();
      tungguTengahMalam();
    }, sisaHariWita() + CADANGAN_MS);
  };
  tungguTengahMalam();
  // The phone holds timers while the app is in the background.
  const berhenti = appState.subscribe(kabari);
  return () => {
    clearTimeout(timer);
    berhenti();
  };
}

/** Today in WITA: read at each drawing, at midnight, and whenever the app returns to the front. */
export function useHariIniWita(): string {
  return useSyncExternalStore(ikutiHari, () => todayWita());
}
