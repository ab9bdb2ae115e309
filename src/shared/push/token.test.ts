import { env } from '@/config/env';
import { noticeCenter, notificationFaults, notifications } from '@/platform/notifications/index.node';
import { getDeviceId } from '@/shared/secure/device';
import { withStandIn } from '@/testing/stand-in';

import { daftarkanPushToken, lupakanPushToken, pastikanPushToken } from './token';

const standIn = withStandIn();

beforeEach(() => {
  standIn.signIn();
  jest.replaceProperty(env, 'pushProjectId', 'proyek');
  Object.assign(noticeCenter, { allowed: false, answer: true, timesAsked: 0, channels: [] });
  notificationFaults.clear();
});
afterEach(() => jest.restoreAllMocks());

test('the server learns where to reach the user, until the token is handed over for deletion', async () => {
  expect(await daftarkanPushToken()).toBe(true);
  expect(noticeCenter.timesAsked).toBe(1);
  const registration = { token: 'push-proyek', platform: 'android', appVersion: '1.0.0' };
  expect(standIn.server.state.pushTokens).toMatchObject([{ ...registration, deviceId: await getDeviceId() }]);
  expect([lupakanPushToken(), lupakanPushToken()]).toEqual(['push-proyek', null]);
});

test.each([
  ['a device that no server can reach', () => jest.replaceProperty(notifications, 'canReceivePush', false), 0],
  ['a build without a push project', () => jest.replaceProperty(env, 'pushProjectId', ''), 1],
  ['a user who refuses', () => (noticeCenter.answer = false), 1],
  ['a push service that fails', () => notificationFaults.add(/getPushToken/), 1],
  ['a server in trouble', () => standIn.server.fail({ path: '/api/push/token', how: { status: 500 } }), 1],
])('%s leaves nothing registered', async (_what, arrange, timesAsked) => {
  arrange();
  expect(await daftarkanPushToken()).toBe(false);
  expect(noticeCenter.timesAsked).toBe(timesAsked);
  expect(standIn.server.state.pushTokens).toEqual([]);
  expect(lupakanPushToken()).toBeNull();
});

test('a try that failed is made up for, once, and never with a question', async () => {
  const tries = () => standIn.server.ledger.received.filter(({ path }) => path === '/api/push/token').length;
  noticeCenter.allowed = true;
  notificationFaults.add(/getPushToken/);
  await daftarkanPushToken();
  notificationFaults.clear();

  noticeCenter.allowed = false;
  await pastikanPushToken();
  expect([noticeCenter.timesAsked, tries()]).toEqual([0, 0]);
  noticeCenter.allowed = true;
  for (const _time of [1, 2]) await pastikanPushToken();
  expect([standIn.server.state.pushTokens.length, tries()]).toEqual([1, 1]);
});
