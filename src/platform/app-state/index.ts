import { AppState, type AppStateStatus } from 'react-native';

import type { AppState as Contract, AppStateName } from './types';

const nameOf = (status: AppStateStatus): AppStateName => (status === 'extension' ? 'unknown' : status);

export const appState: Contract = {
  current: () => nameOf(AppState.currentState),
  subscribe(listener) {
    const subscription = AppState.addEventListener('change', (status) => listener(nameOf(status)));
    return () => subscription.remove();
  },
};
