export type AppStateName = 'active' | 'background' | 'inactive' | 'unknown';

export interface AppState {
  current(): AppStateName;
  subscribe(listener: (state: AppStateName) => void): () => void;
}
