/** What people have asked the phone for, so that they can see and read. */
export interface Accessibility {
  /** Tells at once, and at each change, whether things should move less. */
  followReducedMotion: (listener: (isReduced: boolean) => void) => void;
  /** How long a text that disappears by itself should stay. 0 for whoever has no wish. */
  readingTime: () => Promise<number>;
}
