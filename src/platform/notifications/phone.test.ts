import { setBadgeCountAsync } from 'expo-notifications';

import { emptyPhone } from '@/testing/phone';

import type * as Phone from './index';

jest.mock('expo-notifications', () => ({
  AndroidImportance: {},
  setBadgeCountAsync: jest.fn(() => Promise.resolve(true)),
}));
jest.mock('expo-device', () => ({ isDevice: true }));
const { notifications } = jest.requireActual<typeof Phone>('./index.ts');

test("a badge that is gone isn't taken away again, which would clear unseen reminders from the shade", async () => {
  await emptyPhone();
  for (const count of [0, 0, 2, 2, 0, 0]) await notifications.setBadge(count);
  expect(jest.mocked(setBadgeCountAsync).mock.calls.flat()).toEqual([0, 2, 2, 0]);
});
