import { env } from '@/config/env';
import { noticeCenter, notificationFaults, notifications } from '@/platform/notifications/index.node';
import { apiClient } from '@/shared/api/client';
import { getDeviceId } from '@/shared/secure/device';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';

import { startServer, type StandIn } from '../../../server';
import { daftarkanPushToken, lupakanPushToken } from './token';

let server: StandIn;

beforeAll(async () => {
  server = await startServer();
  jest.replaceProperty(env, 'apiUrl', server.url);
  const { data } = await apiClient.post('/api/auth/sign-in/email', { email: 'fajar', password: 'lapangan' });
  await secureStore.set(SECURE_KEYS.authToken, (data as { token: string }).token);
});
afterAll(() => server.close());
beforeEach(() => {
  jest.replaceProperty(env, 'apiUrl', server.url);
  jest.replaceProperty(env, 'pushProjectId', 'proyek');
  Object.assign(noticeCenter, { allowed: false, answer: true, timesAsked: 0, channels: [] });
  notificationFaults.clear();
  server.state.pushTokens = [];
});
afterEach(() => jest.restoreAllMocks());

test('the server learns where to reach the user, until the token is handed over for deletion', async () => {
  notificationFaults.add(/setChannel/);
  expect(await daftarkanPushToken()).toBe(true);
  notificationFaults.clear();
  expect(await daftarkanPushToken()).toBe(true);
  expect(noticeCenter.timesAsked).toBe(1);
  expect(noticeCenter.channels.map(({ name }) => name)).toEqual(['Umum', 'Penugasan & persetujuan']);
  const registration = { token: 'push-proyek', platform: 'android', appVersion: '1.0.0' };
  expect(server.state.pushTokens).toMatchObject([{ ...registration, deviceId: await getDeviceId() }]);
  expect([lupakanPushToken(), lupakanPushToken()]).toEqual(['push-proyek', null]);
});

test.each([
  ['a device that no server can reach', () => jest.replaceProperty(notifications, 'canReceivePush', false), 0],
  ['a build without a push project', () => jest.replaceProperty(env, 'pushProjectId', ''), 0],
  ['a user who refuses', () => (noticeCenter.answer = false), 1],
  ['a push service that fails', () => notificationFaults.add(/getPushToken/), 1],
  ['a server in trouble', () => server.fail({ path: '/api/push/token', how: { status: 500 } }), 1],
])('%s leaves nothing registered', async (_what, arrange, timesAsked) => {
  arrange();
  expect(await daftarkanPushToken()).toBe(false);
  expect(noticeCenter.timesAsked).toBe(timesAsked);
  expect(server.state.pushTokens).toEqual([]);
  expect(lupakanPushToken()).toBeNull();
});
