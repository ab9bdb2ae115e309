import { NativeModules } from 'react-native';

import { createQueue } from '../queue';
import type { Address, Geolocation } from './types';

/** The app's own, in native/AddressFinder.kt. */
interface AddressFinder {
  find(latitude: number, longitude: number): Promise<Address[]>;
}

const SLOW_MS = 3000;
const REST_MS = 60_000;

const inTurn = createQueue();
let restsUntil = -Infinity;

/**
 * On a weak signal a phone looks for 15 seconds and more, and whoever moves on asks again and again. So after a slow answer it
 * isn't asked for a while.
 */
export const askGeocoder: Geolocation['reverseGeocode'] = ({ latitude, longitude }) =>
  inTurn(async () => {
    const askedAt = performance.now();
    if (askedAt < restsUntil) throw new Error('The geocoder was slow a moment ago.');
    try {
      return await (NativeModules.AddressFinder as AddressFinder).find(latitude, longitude);
    } finally {
      const answeredAt = performance.now();
      if (answeredAt - askedAt > SLOW_MS) restsUntil = answeredAt + REST_MS;
    }
  });
