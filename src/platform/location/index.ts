import {
  Accuracy,
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  getLastKnownPositionAsync,
  hasServicesEnabledAsync,
  type LocationObject,
  requestForegroundPermissionsAsync,
  reverseGeocodeAsync,
  watchPositionAsync,
} from 'expo-location';

import { failure, NO_POSITION, TIMEOUT_MS } from './failure';
import type { DeviceLocation, Geolocation } from './types';
import { within } from './within';

const ACCURACY = { balanced: Accuracy.Balanced, high: Accuracy.High, navigation: Accuracy.BestForNavigation };

const toLocation = ({ coords: { latitude, longitude, accuracy }, timestamp }: LocationObject): DeviceLocation => {
  return { latitude, longitude, accuracy, timestamp };
};

async function explained<Result>(message: string, work: Promise<Result>): Promise<Result> {
  try {
    return await work;
  } catch (reason) {
    throw failure(message, (reason as { code?: string }).code ?? 'ERR_LOCATION');
  }
}

/** Under a roof, Android may go on measuring for ever. */
async function withinTime<Result>(work: Promise<Result>): Promise<Result> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(failure(NO_POSITION, 'ERR_LOCATION_TIMEOUT')), TIMEOUT_MS);
  });
  return Promise.race([work, timeout]).finally(() => clearTimeout(timer));
}

export const geolocation: Geolocation = {
  permission: async () => (await getForegroundPermissionsAsync()).status,

  async askPermission() {
    // To ask takes the app out of the foreground for a moment, even when there is nothing left to answer.
    const known = await getForegroundPermissionsAsync();
    return known.granted ? known.status : (await requestForegroundPermissionsAsync()).status;
  },

  isOn: hasServicesEnabledAsync,

  async lastKnown(limits) {
    const found = await getLastKnownPositionAsync();
    return found && within(limits, toLocation(found));
  },

  async current(accuracy, { silent = false } = {}) {
    const options = { accuracy: ACCURACY[accuracy], mayShowUserSettingsDialog: accuracy !== 'balanced' && !silent };
    return toLocation(await withinTime(explained(NO_POSITION, getCurrentPositionAsync(options))));
  },

  async watch({ accuracy, intervalMs, distanceMeters }, listener) {
    const subscription = await watchPositionAsync(
      {
        accuracy: ACCURACY[accuracy],
        timeInterval: intervalMs,
        distanceInterval: distanceMeters,
        // The system's dialog would appear again each time the app returns from it.
        mayShowUserSettingsDialog: false,
      },
      (position) => listener(toLocation(position)),
    );
    return () => subscription.remove();
  },

  reverseGeocode: (point) => explained('Alamat belum bisa dicari.', reverseGeocodeAsync(point)),
};
