import { reverseGeocodeAsync } from 'expo-location';

import { createQueue } from '../queue';
import type { Geolocation } from './types';

const SLOW_MS = 3000;
const REST_MS = 5 * 60_000;

const inTurn = createQueue();
let restsUntil = -Infinity;

/**
 * The library waits for the network on the one thread that all of Expo's libraries share. On a weak signal it holds that for 15
 * seconds and more, in which no photo is made ready and no file is copied. So after a slow answer it isn't asked for a while.
 */
export const askGeocoder: Geolocation['reverseGeocode'] = (point) =>
  inTurn(async () => {
    const askedAt = performance.now();
    if (askedAt < restsUntil) throw new Error('The geocoder was slow a moment ago.');
    try {
      return await reverseGeocodeAsync(point);
    } finally {
      const answeredAt = performance.now();
      if (answeredAt - askedAt > SLOW_MS) restsUntil = answeredAt + REST_MS;
    }
  });
