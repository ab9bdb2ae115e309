import { useSyncExternalStore } from 'react';

import { appState } from '@/platform/app-state';

import { getGreeting } from './aturan';

/** The greeting for this time of day. A first screen stays open for days, so it is taken again when the app returns. */
export const useSapaan = (): string => useSyncExternalStore(appState.subscribe, () => getGreeting(new Date()));
