/** The volume of music and videos, from 0 to 1. An app hears the volume keys only by its changes. */
export interface Volume {
  get(): Promise<number>;
  /** Without the system's panel. */
  set(volume: number): Promise<void>;
  /** Whether the keys bring up the system's panel. */
  setPanel(panel: 'shown' | 'hidden'): Promise<void>;
  /** Also of the app's own changes. Returns the function that ends it. */
  subscribe(listener: () => void): () => void;
}

/** Null where there is none, as in a browser. */
export type LoadVolume = () => Volume | null;
