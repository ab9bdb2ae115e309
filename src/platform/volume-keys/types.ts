/** The volume of music and videos, from 0 to 1. */
export interface Volume {
  get(): Promise<number>;
  /** Without the system's panel. */
  set(volume: number): Promise<void>;
  /** Whether the keys bring up the system's panel. */
  setPanel(panel: 'shown' | 'hidden'): Promise<void>;
  /**
   * Tells of each change, also of the app's own, and of each volume key that is let go: the first press only brings up the
   * system's panel. Returns the function that ends it.
   */
  subscribe(listener: () => void): () => void;
}

/** Null where there is none, as in a browser. */
export type LoadVolume = () => Volume | null;
