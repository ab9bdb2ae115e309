export type AppStateName = 'active' | 'background' | 'inactive' | 'unknown';

export interface AppState {
  current(): AppStateName;
  /** Tells every change. Returns the function that ends it. */
  subscribe(listener: (state: AppStateName) => void): () => void;
}
