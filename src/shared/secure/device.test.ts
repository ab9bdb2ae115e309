import { facts } from '@/platform/device/index.node';
import { secrets } from '@/platform/secure-store/index.node';

import { getDeviceId, getDeviceMeta } from './device';
import { SECURE_KEYS, secureStore } from './storage';

const UUID_V4 = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;

test('an installation has one id, even when two callers ask first', async () => {
  await secureStore.set(SECURE_KEYS.deviceId, '');
  const ids = await Promise.all([getDeviceId(), getDeviceId()]);
  expect(ids[0]).toMatch(UUID_V4);
  expect(new Set([...ids, await getDeviceId(), await secureStore.get(SECURE_KEYS.deviceId)]).size).toBe(1);
});

test('an installation keeps its id when the key store is out of reach for a moment', async () => {
  const id = await getDeviceId();
  jest.spyOn(secrets, 'get').mockImplementationOnce(() => {
    throw new Error('terkunci');
  });
  expect(await getDeviceId()).toBe(id);
});

test.each([
  [{ modelName: 'SM-A042F' }, { deviceModel: 'SM-A042F' }],
  [{ modelName: null, deviceName: 'HP Budi' }, { deviceModel: 'HP Budi' }],
  [
    { modelName: null, deviceName: null, osVersion: null, appVersion: null },
    { deviceModel: 'unknown', osVersion: 'unknown', appVersion: '0.0.0' },
  ],
])('a phone that says %j is described as %j', async (said, described) => {
  const original = { ...facts };
  Object.assign(facts, said);
  expect(await getDeviceMeta()).toMatchObject({ platform: 'android', ...described });
  Object.assign(facts, original);
});
