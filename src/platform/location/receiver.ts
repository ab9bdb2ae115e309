import type { GeolocationPosition } from '@maplibre/maplibre-react-native';

import { TIMEOUT_MS } from './failure';

// Most phones never need this library for their position, and it takes long to load.
const loadLibrary = async () => (await import('@maplibre/maplibre-react-native')).LocationManager;

/** The phone's own receiver, through the map's library: it needs no Google Play services. */
export const receiver = {
  lastKnown: async () => (await (await loadLibrary()).getCurrentPosition()) ?? null,

  /** Reports at most one position in each interval. */
  async watch(intervalMs: number, listener: (position: GeolocationPosition) => void): Promise<() => void> {
    const library = await loadLibrary();
    // The library begins with the last position that it had, however old.
    let isRepeated = true;
    let reportedAt = -Infinity;
    const report = (position: GeolocationPosition) => {
      // The times of two sources may be minutes apart: one goes by the phone's clock, the other by that of the satellites.
      if (isRepeated || Math.abs(position.timestamp - reportedAt) < intervalMs) return;
      reportedAt = position.timestamp;
      listener(position);
    };
    library.addListener(report);
    isRepeated = false;
    return () => library.removeListener(report);
  },

  /** Measures the position. After the time that one measurement may take it gives up, and never answers. */
  async current(): Promise<GeolocationPosition> {
    let found = (_position: GeolocationPosition) => {};
    const position = new Promise<GeolocationPosition>((resolve) => {
      found = resolve;
    });
    const stop = await receiver.watch(0, found);
    const timer = setTimeout(stop, TIMEOUT_MS);
    return position.finally(() => {
      clearTimeout(timer);
      stop();
    });
  },
};
