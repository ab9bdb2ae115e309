import type { LoadVolume } from './types';

/** The phone's side: tests press a key, and read what the app has left behind. */
export const speaker = {
  volume: 0.8,
  panel: 'shown',
  listeners: new Set<() => void>(),
  /** Like a phone, it reports nothing when the volume is at its end already. */
  change(volume: number): void {
    const before = speaker.volume;
    speaker.volume = Math.min(1, Math.max(0, volume));
    if (speaker.volume !== before) speaker.listeners.forEach((listener) => listener());
  },
  pressUp: () => speaker.change(speaker.volume + 0.1),
  letGo: () => speaker.listeners.forEach((listener) => listener()),
};

export const loadVolume: LoadVolume = () => ({
  get: () => Promise.resolve(speaker.volume),
  set: (volume) => Promise.resolve(speaker.change(volume)),
  setPanel: (panel) => Promise.resolve(void (speaker.panel = panel)),
  subscribe(listener) {
    speaker.listeners.add(listener);
    return () => speaker.listeners.delete(listener);
  },
});
