import { useSyncExternalStore } from 'react';

import { appState } from '@/platform/app-state';

import { todayWita } from './wita';

/** Today in WITA, read anew at each drawing and whenever the app returns to the front. */
export function useHariIniWita(): string {
  return useSyncExternalStore(appState.subscribe, () => todayWita());
}
