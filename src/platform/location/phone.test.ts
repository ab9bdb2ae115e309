import {
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  requestForegroundPermissionsAsync,
} from 'expo-location';
import { NativeModules } from 'react-native';

import type * as Phone from './index';

type Listener = (position: object) => void;

const mockReceiver = { listeners: new Set<Listener>(), known: undefined as object | undefined };

/** The map's library, which measures without Google. It first repeats what it knew. */
jest.mock('@maplibre/maplibre-react-native', () => ({
  LocationManager: {
    addListener(listener: Listener) {
      mockReceiver.listeners.add(listener);
      if (mockReceiver.known) listener(mockReceiver.known);
    },
    removeListener: (listener: Listener) => void mockReceiver.listeners.delete(listener),
    getCurrentPosition: () => Promise.resolve(mockReceiver.known),
  },
}));

jest.mock('expo-location', () => ({
  Accuracy: { Balanced: 3, High: 4, BestForNavigation: 6 },
  getCurrentPositionAsync: jest.fn(() => new Promise(() => {})),
  getForegroundPermissionsAsync: jest.fn(),
  getLastKnownPositionAsync: () => Promise.resolve(null),
  requestForegroundPermissionsAsync: jest.fn(() => Promise.resolve({ status: 'granted' })),
}));
const { geolocation } = jest.requireActual<typeof Phone>('./index.ts');

test('a phone that never finds its position gives up after half a minute, and says what to do', async () => {
  jest.useFakeTimers();
  const failed = jest.fn();
  geolocation.current('navigation').catch(failed);
  expect(getCurrentPositionAsync).toHaveBeenCalledWith({ accuracy: 6, mayShowUserSettingsDialog: true });
  await jest.advanceTimersByTimeAsync(29_999);
  expect(failed).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(1);
  expect(failed).toHaveBeenCalledWith(expect.objectContaining({ message: expect.stringMatching(/^Lokasi belum/) }));
});

test('what measures by itself never asks for the location to be switched on', () => {
  geolocation.current('high', { silent: true }).catch(() => {});
  expect(getCurrentPositionAsync).toHaveBeenLastCalledWith({ accuracy: 4, mayShowUserSettingsDialog: false });
});

test('who turns down the better accuracy of the network gets the position of the receiver', async () => {
  const coords = { latitude: -8.5, longitude: 115.2, accuracy: 6 };
  const refused = Object.assign(new Error('unsatisfied'), { code: 'ERR_LOCATION_SETTINGS_UNSATISFIED' });
  const library = jest.mocked(getCurrentPositionAsync);
  library.mockRejectedValueOnce(refused).mockResolvedValueOnce({ coords, timestamp: 1 } as never);
  expect(await geolocation.current('high')).toEqual({ ...coords, timestamp: 1 });
  expect(library).toHaveBeenLastCalledWith({ accuracy: 4, mayShowUserSettingsDialog: false });
});

test('who has allowed only the approximate position is asked for the precise one, and only once', async () => {
  const allowed = (accuracy: 'fine' | 'coarse') =>
    jest
      .mocked(getForegroundPermissionsAsync)
      .mockResolvedValue({ granted: true, status: 'granted', android: { accuracy } } as never);
  allowed('fine');
  await geolocation.askPermission();
  expect(requestForegroundPermissionsAsync).not.toHaveBeenCalled();
  expect(geolocation.isApproximate()).toBe(false);

  allowed('coarse');
  expect([await geolocation.askPermission(), await geolocation.askPermission()]).toEqual(['granted', 'granted']);
  expect(requestForegroundPermissionsAsync).toHaveBeenCalledTimes(1);
  expect(geolocation.isApproximate()).toBe(true);
});

test('a phone without Google Play services gets its position from its own receiver', async () => {
  const position = (latitude: number, timestamp: number) => {
    return { coords: { latitude, longitude: 115.2, accuracy: 6 }, timestamp };
  };
  const report = (latitude: number, timestamp: number) => {
    mockReceiver.known = position(latitude, timestamp);
    for (const listener of mockReceiver.listeners) listener(mockReceiver.known);
  };
  mockReceiver.known = position(-1, 1);
  const refused = new Error(
    'Location request has been rejected: 17: API: LocationServices.API is not available on this device. Connection ' +
      'failed with: ConnectionResult{statusCode=SERVICE_INVALID, resolution=null, message=null}',
  );
  jest.mocked(getCurrentPositionAsync).mockRejectedValue(refused);

  const found = geolocation.current('balanced');
  await jest.advanceTimersByTimeAsync(0);
  report(-8, Date.now());
  expect(await found).toMatchObject({ latitude: -8, longitude: 115.2 });
  expect(mockReceiver.listeners.size).toBe(0);

  const followed = jest.fn();
  const stop = await geolocation.watch({ accuracy: 'high', intervalMs: 5000, distanceMeters: 3 }, followed);
  for (const second of [0, 1, 2, 3, 4, 5]) report(-9 - second, Date.now() + 1000 * second);
  stop();
  report(-20, Date.now() + 20_000);
  expect(followed.mock.calls).toMatchObject([[{ latitude: -9 }], [{ latitude: -14 }]]);
  expect(await geolocation.lastKnown({ maxAgeMs: 60_000, accuracyMeters: 10 })).toBeNull();

  // The phone's clock, which one of Android's sources goes by, may be ahead of the satellites' by minutes.
  const afterwards = jest.fn();
  await geolocation.watch({ accuracy: 'high', intervalMs: 5000, distanceMeters: 3 }, afterwards);
  for (const minutes of [10, 0]) report(-minutes, Date.now() + 60_000 * minutes);
  expect(afterwards).toHaveBeenCalledTimes(2);

  // The services may only have been busy with an update of their own.
  const google = { coords: { latitude: -7, longitude: 115.2, accuracy: 20 }, timestamp: 1 };
  jest.mocked(getCurrentPositionAsync).mockResolvedValue(google as never);
  expect(await geolocation.current('balanced')).toMatchObject({ latitude: -7 });
});

test('after a slow answer nobody asks for addresses for a while', async () => {
  // Expo's would hold up every photo, file and token while it waits for the network.
  const find = jest.fn((): Promise<object[]> => new Promise((resolve) => setTimeout(resolve, 15_000, [])));
  NativeModules.AddressFinder = { find };
  const ask = () => geolocation.reverseGeocode({ latitude: -8.5, longitude: 115.2 });
  const answers = Promise.allSettled([ask(), ask(), ask()]);
  await jest.advanceTimersByTimeAsync(15_000);
  expect((await answers).map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'rejected']);

  find.mockResolvedValue([]);
  await expect(ask()).rejects.toThrow(/^Alamat belum/);
  await jest.advanceTimersByTimeAsync(60_000);
  expect([await ask(), await ask(), find.mock.calls.length]).toEqual([[], [], 3]);
});
