import {
  getLastNotificationResponse,
  getPermissionsAsync,
  requestPermissionsAsync,
  setBadgeCountAsync,
} from 'expo-notifications';

import { emptyPhone } from '@/testing/phone';

import type * as Phone from './index';

jest.mock('expo-notifications', () => ({
  AndroidImportance: {},
  PermissionStatus: { GRANTED: 'granted' },
  getPermissionsAsync: jest.fn(),
  requestPermissionsAsync: jest.fn(() => Promise.resolve({ status: 'granted' })),
  setBadgeCountAsync: jest.fn(() => Promise.resolve(true)),
  addNotificationResponseReceivedListener: () => ({ remove: () => {} }),
  getLastNotificationResponse: jest.fn(),
  clearLastNotificationResponse: () => {},
}));
jest.mock('expo-device', () => ({ isDevice: true }));
const { notifications } = jest.requireActual<typeof Phone>('./index.ts');

test('who has allowed notices is not asked again, which would cover the app for a moment', async () => {
  for (const status of ['undetermined', 'granted']) {
    jest.mocked(getPermissionsAsync).mockResolvedValueOnce({ status } as never);
    expect(await notifications.askPermission()).toBe(true);
  }
  expect(requestPermissionsAsync).toHaveBeenCalledTimes(1);
});

test("a badge that is gone isn't taken away again, which would clear unseen reminders from the shade", async () => {
  await emptyPhone();
  for (const count of [0, 0, 2, 2, 0, 0]) await notifications.setBadge(count);
  jest.mocked(setBadgeCountAsync).mockResolvedValueOnce(false);
  for (const countOnAnIconWithoutBadge of [3, 0]) await notifications.setBadge(countOnAnIconWithoutBadge);
  expect(jest.mocked(setBadgeCountAsync).mock.calls.flat()).toEqual([0, 2, 2, 0, 3]);
});

test("a server's notice leads to its screen once, also when Android restores the app that it opened", () => {
  const told: string[] = [];
  const startWith = (identifier: string, trigger: object | null, date = 1) => {
    const request = { identifier, trigger, content: { data: {} } };
    jest.mocked(getLastNotificationResponse).mockReturnValueOnce({ notification: { request, date } } as never);
    notifications.onTap((_, id) => void told.push(id))();
  };
  for (const id of ['tugas 1', 'tugas 1', 'tugas 2', 'tugas 1']) startWith(id, { type: 'push' });
  // The server may replace a notice by a newer one of the same name.
  startWith('tugas 2', { type: 'push' }, 2);
  // A reminder has the same name each day.
  for (const id of ['pengingat', 'pengingat']) startWith(id, null);
  expect(told).toEqual(['tugas 1', 'tugas 2', 'tugas 2', 'pengingat', 'pengingat']);
});
