import { useSyncExternalStore } from 'react';

import { appState } from './index';

const isInFront = () => appState.current() !== 'background';

/** Whether the user sees the app. */
export const useIsInFront = (): boolean => useSyncExternalStore(appState.subscribe, isInFront, isInFront);
