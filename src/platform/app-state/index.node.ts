import type { AppState, AppStateName } from './types';

let state: AppStateName = 'active';
const listeners = new Set<(state: AppStateName) => void>();

export const appState: AppState = {
  current: () => state,
  subscribe(listener) {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};

export function setAppState(next: AppStateName): void {
  state = next;
  listeners.forEach((listener) => listener(state));
}
