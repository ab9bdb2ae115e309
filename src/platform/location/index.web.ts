import { failure, NO_POSITION, TIMEOUT_MS } from './failure';
import type { DeviceLocation, Geolocation } from './types';
import { within } from './within';

const UNCHANGED_MS = 2000;

/** How a request fails when the user has said no. */
const REFUSED = 'GEOLOCATION_1';

const toLocation = ({ coords: { latitude, longitude, accuracy }, timestamp }: GeolocationPosition): DeviceLocation => {
  return { latitude, longitude, accuracy, timestamp };
};

/** Whether the last news was that there is no position. The cached one is then that of an earlier place. */
let isLost = false;

/** The watches and requests that still run. */
let listening = 0;

/** Whether they have found a position. Until then, the cached one may be that of hours ago. */
let isFound = false;

function listen(): void {
  if (listening === 0) isFound = false;
  listening += 1;
}

function noteFailure({ code, TIMEOUT }: GeolocationPositionError): void {
  if (code !== TIMEOUT) isLost = true;
}

function noteFound(measured: DeviceLocation): DeviceLocation {
  isLost = false;
  isFound = true;
  return measured;
}

const position = (options: PositionOptions): Promise<DeviceLocation> =>
  new Promise((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      (found) => resolve(toLocation(found)),
      (reason) => {
        noteFailure(reason);
        reject(failure(NO_POSITION, `GEOLOCATION_${reason.code}`));
      },
      options,
    );
  });

/** Asks for the browser's cached position only. */
const remembered = (maximumAge: number) => position({ maximumAge, timeout: 0 });

/** While the page already waits for a position, a browser answers only once it changes. Until then, the last one holds. */
async function unchanged(): Promise<DeviceLocation> {
  await new Promise((resolve) => setTimeout(resolve, UNCHANGED_MS));
  if (isLost || !isFound) throw failure(NO_POSITION, 'GEOLOCATION_LOST');
  return remembered(Infinity);
}

/** The user has allowed it on this page, in a browser that doesn't tell, such as older versions of Safari. */
let isAllowed = false;

async function permission(): Promise<string> {
  const { state } = await navigator.permissions.query({ name: 'geolocation' });
  if (state !== 'prompt') return state;
  return isAllowed ? 'granted' : 'undetermined';
}

export const geolocation: Geolocation = {
  permissionPlace: 'lewat ikon di sebelah alamat situs ini',

  permission,

  async askPermission() {
    const known = await permission();
    if (known !== 'undetermined') return known;
    // A browser asks for the permission only when a position is requested, and Safari only when that may take some time. In Chromium, that
    // time goes on while the question is open.
    const isRefused = await position({ maximumAge: Infinity, timeout: TIMEOUT_MS }).then(
      () => false,
      ({ name }: Error) => name === REFUSED,
    );
    const answer = await permission();
    if (answer !== 'undetermined') return answer;
    isAllowed = !isRefused;
    return isRefused ? 'denied' : 'granted';
  },

  isApproximate: () => false,

  isOn: () => Promise.resolve(!isLost),

  async lastKnown(limits) {
    const found = await remembered(limits.maxAgeMs).catch(() => null);
    return found && within(limits, found);
  },

  current(accuracy) {
    const isAlone = listening === 0;
    listen();
    const found = position({ enableHighAccuracy: accuracy !== 'balanced', timeout: TIMEOUT_MS })
      .then(noteFound)
      .finally(() => {
        listening -= 1;
      });
    return isAlone ? found : Promise.any([found, unchanged()]).catch(() => found);
  },

  watch({ accuracy }, listener) {
    const id = navigator.geolocation.watchPosition((found) => listener(noteFound(toLocation(found))), noteFailure, {
      enableHighAccuracy: accuracy !== 'balanced',
    });
    listen();
    return Promise.resolve(() => {
      listening -= 1;
      navigator.geolocation.clearWatch(id);
    });
  },

  reverseGeocode: () => Promise.reject(new Error('Alamat tidak tersedia di browser.')),
};
