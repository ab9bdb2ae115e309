import type { GeolocationPosition } from '@maplibre/maplibre-react-native';
import {
  Accuracy,
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  getLastKnownPositionAsync,
  hasServicesEnabledAsync,
  type LocationObject,
  type LocationPermissionResponse,
  requestForegroundPermissionsAsync,
  watchPositionAsync,
} from 'expo-location';

import { failure, NO_POSITION, TIMEOUT_MS } from './failure';
import { askGeocoder } from './geocoder';
import { receiver } from './receiver';
import type { DeviceLocation, Geolocation } from './types';
import { within } from './within';

type Position = LocationObject | GeolocationPosition;

const ACCURACY = { balanced: Accuracy.Balanced, high: Accuracy.High, navigation: Accuracy.BestForNavigation };

const toLocation = ({ coords: { latitude, longitude, accuracy }, timestamp }: Position): DeviceLocation => {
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

let isApproximate = false;

/** True once the user has been asked for more than the approximate position. */
let hasAskedForPrecise = false;

function noted(answer: LocationPermissionResponse): LocationPermissionResponse {
  isApproximate = answer.android?.accuracy === 'coarse';
  return answer;
}

/** Some users turn down Google's network for a better position. The phone's own receiver still finds one. */
async function askGoogle(accuracy: Accuracy, mayShowUserSettingsDialog: boolean): Promise<LocationObject> {
  try {
    return await getCurrentPositionAsync({ accuracy, mayShowUserSettingsDialog });
  } catch (reason) {
    if ((reason as { code?: string }).code !== 'ERR_LOCATION_SETTINGS_UNSATISFIED') throw reason;
    return getCurrentPositionAsync({ accuracy, mayShowUserSettingsDialog: false });
  }
}

/**
 * How a measurement fails on a phone without Google Play services, and for a moment on any other, as while they are updated. A
 * watch doesn't fail then, and reports nothing.
 */
const NO_GOOGLE = /is not available on this device/;

/** What the last measurement has found out. */
let hasGoogle = true;

async function measure(accuracy: Accuracy, mayShowUserSettingsDialog: boolean): Promise<Position> {
  try {
    const position = await askGoogle(accuracy, mayShowUserSettingsDialog);
    hasGoogle = true;
    return position;
  } catch (reason) {
    if (!NO_GOOGLE.test(String(reason))) throw reason;
    hasGoogle = false;
  }
  return receiver.current();
}

export const geolocation: Geolocation = {
  permissionPlace: 'di pengaturan HP',

  permission: async () => noted(await getForegroundPermissionsAsync()).status,

  async askPermission() {
    // To ask takes the app out of the foreground for a moment, even when there is nothing left to answer.
    const known = noted(await getForegroundPermissionsAsync());
    if (known.granted && (!isApproximate || hasAskedForPrecise)) return known.status;
    // An approximate position is kilometres off. Asked again, Android offers the precise one.
    hasAskedForPrecise = known.granted;
    return noted(await requestForegroundPermissionsAsync()).status;
  },

  isApproximate: () => isApproximate,

  isOn: hasServicesEnabledAsync,

  async lastKnown(limits) {
    const found = hasGoogle ? await getLastKnownPositionAsync() : await receiver.lastKnown();
    return found && within(limits, toLocation(found));
  },

  async current(accuracy, { silent = false } = {}) {
    const mayAsk = accuracy !== 'balanced' && !silent;
    return toLocation(await withinTime(explained(NO_POSITION, measure(ACCURACY[accuracy], mayAsk))));
  },

  async watch({ accuracy, intervalMs, distanceMeters }, listener) {
    if (!hasGoogle) return receiver.watch(intervalMs, (position) => listener(toLocation(position)));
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

  reverseGeocode: (point) => explained('Alamat belum bisa dicari.', askGeocoder(point)),
};
