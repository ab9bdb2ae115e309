import { v4 as uuidv4 } from 'uuid';

import { deviceFacts } from '@/platform/device';

import { SECURE_KEYS, secureStore } from './storage';

/** The device facts that every request to the server carries. */
export interface DeviceMeta {
  deviceId: string;
  platform: 'android';
  osVersion: string;
  deviceModel: string;
  appVersion: string;
}

async function readOrMakeId(): Promise<string> {
  // With another id, the server would go on sending notices to the old one, also after the user has signed out.
  const stored = await secureStore.getSurely(SECURE_KEYS.deviceId).catch(() => null);
  if (stored) return stored;
  const made = uuidv4();
  await secureStore.set(SECURE_KEYS.deviceId, made);
  return made;
}

let running: Promise<string> | null = null;

/** Made once for each installation. Calls at the same time share one run, so that two first ones can't make two ids. */
export function getDeviceId(): Promise<string> {
  running ??= readOrMakeId().finally(() => {
    running = null;
  });
  return running;
}

export async function getDeviceMeta(): Promise<DeviceMeta> {
  const deviceId = await getDeviceId();
  const { osVersion, modelName, deviceName, appVersion } = deviceFacts();
  return {
    deviceId,
    platform: 'android',
    osVersion: osVersion || 'unknown',
    deviceModel: modelName || deviceName || 'unknown',
    appVersion: appVersion || '0.0.0',
  };
}
