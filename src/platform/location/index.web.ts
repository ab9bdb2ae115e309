import { failure, NO_POSITION, TIMEOUT_MS } from './failure';
import type { DeviceLocation, Geolocation } from './types';

const UNCHANGED_MS = 2000;

const toLocation = ({ coords: { latitude, longitude, accuracy }, timestamp }: GeolocationPosition): DeviceLocation => {
  return { latitude, longitude, accuracy, timestamp };
};

const position = (options: PositionOptions): Promise<DeviceLocation> =>
  new Promise((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      (found) => resolve(toLocation(found)),
      ({ code }) => reject(failure(NO_POSITION, `GEOLOCATION_${code}`)),
      options,
    );
  });

/** Asks for the browser's cached position only. */
const remembered = (maximumAge: number) => position({ maximumAge, timeout: 0 });

/** The watches and requests that still run. */
let listening = 0;

/** While the page already waits for a position, a browser answers only once it changes. Until then, the last one holds. */
async function unchanged(): Promise<DeviceLocation> {
  await new Promise((resolve) => setTimeout(resolve, UNCHANGED_MS));
  return remembered(Infinity);
}

async function permission(): Promise<string> {
  const { state } = await navigator.permissions.query({ name: 'geolocation' });
  return state === 'prompt' ? 'undetermined' : state;
}

export const geolocation: Geolocation = {
  permission,

  async askPermission() {
    const known = await permission();
    if (known !== 'undetermined') return known;
    // A browser asks for the permission only when a position is requested.
    await remembered(Infinity).catch(() => {});
    const answer = await permission();
    return answer === 'undetermined' ? 'denied' : answer;
  },

  async lastKnown({ maxAgeMs, accuracyMeters }) {
    const found = await remembered(maxAgeMs).catch(() => null);
    return found && (found.accuracy ?? Infinity) <= accuracyMeters ? found : null;
  },

  current(accuracy) {
    const isAlone = listening === 0;
    listening += 1;
    const found = position({ enableHighAccuracy: accuracy !== 'balanced', timeout: TIMEOUT_MS }).finally(() => {
      listening -= 1;
    });
    return isAlone ? found : Promise.any([found, unchanged()]).catch(() => found);
  },

  watch({ accuracy }, listener) {
    const id = navigator.geolocation.watchPosition((found) => listener(toLocation(found)), undefined, {
      enableHighAccuracy: accuracy !== 'balanced',
    });
    listening += 1;
    return Promise.resolve(() => {
      listening -= 1;
      navigator.geolocation.clearWatch(id);
    });
  },

  reverseGeocode: () => Promise.reject(new Error('Alamat tidak tersedia di peramban.')),
};
