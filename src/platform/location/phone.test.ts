import {
  getCurrentPositionAsync,
  getForegroundPermissionsAsync,
  requestForegroundPermissionsAsync,
} from 'expo-location';

import type * as Phone from './index';

jest.mock('expo-location', () => ({
  Accuracy: { Balanced: 3, High: 4, BestForNavigation: 6 },
  getCurrentPositionAsync: jest.fn(() => new Promise(() => {})),
  getForegroundPermissionsAsync: jest.fn(),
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
  void geolocation.current('high', { silent: true });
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

  allowed('coarse');
  expect([await geolocation.askPermission(), await geolocation.askPermission()]).toEqual(['granted', 'granted']);
  expect(requestForegroundPermissionsAsync).toHaveBeenCalledTimes(1);
});
