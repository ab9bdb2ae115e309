import { useSyncExternalStore } from 'react';

import { appState } from '@/platform/app-state';

import { SECOND_MS } from './durasi';
import { sisaHariWita, todayWita } from './wita';

/** A timer may come a little early, and must not find the old day. */
const CADANGAN_MS = SECOND_MS;

function ikutiHari(kabari: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  function tungguTengahMalam(): void {
    clearTimeout(timer);
    timer = setTimeout(perbarui, sisaHariWita() + CADANGAN_MS);
  }
  function perbarui(): void {
    kabari();
    tungguTengahMalam();
  }
  tungguTengahMalam();
  // Timers stand still while the phone sleeps. One that was set before would miss the next midnight by as long.
  const berhenti = appState.subscribe(perbarui);
  return () => {
    clearTimeout(timer);
    berhenti();
  };
}

/** Today in WITA: read at each drawing, at midnight, and whenever the app returns to the front. */
export function useHariIniWita(): string {
  return useSyncExternalStore(ikutiHari, () => todayWita());
}
