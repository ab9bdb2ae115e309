export type AppStateName = 'active' | 'background' | 'inactive' | 'unknown';

export interface AppState {
  current: () => AppStateName;
  /** Calls the listener on every change. Returns the function that unsubscribes. */
  subscribe: (listener: (state: AppStateName) => void) => () => void;
}
