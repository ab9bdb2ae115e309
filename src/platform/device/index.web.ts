import Constants from 'expo-constants';

import { type DeviceFacts } from './types';

/** Only Chromium reports the memory, in coarsely rounded GiB. */
type WithMemory = Navigator & { deviceMemory?: number };

export function deviceFacts(): DeviceFacts {
  const { userAgent, deviceMemory } = navigator as WithMemory;
  const system = /\(([^)]+)\)/.exec(userAgent)?.[1];
  const browser = /(Edg|Firefox|Chrome|Safari)\/\d+/.exec(userAgent)?.[0];
  return {
    system: 'web',
    brand: null,
    osVersion: system ?? null,
    modelName: browser?.replace('/', ' ') ?? null,
    deviceName: null,
    appVersion: Constants.expoConfig?.version ?? null,
    buildNumber: null,
    totalMemory: deviceMemory === undefined ? null : deviceMemory * 2 ** 30,
  };
}

/** A browser tells a page its quota, and nothing of the disk. */
export const freeDiskSpace = (): Promise<number | null> => Promise.resolve(null);
