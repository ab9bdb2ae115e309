import { getCurrentPositionAsync } from 'expo-location';

import type * as Phone from './index';

jest.mock('expo-location', () => ({
  Accuracy: { Balanced: 3, High: 4, BestForNavigation: 6 },
  getCurrentPositionAsync: jest.fn(() => new Promise(() => {})),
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
