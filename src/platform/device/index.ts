import { nativeApplicationVersion, nativeBuildVersion } from 'expo-application';
import { brand, deviceName, modelName, osVersion, platformApiLevel, totalMemory } from 'expo-device';

import { files } from '../files';
import { type DeviceFacts } from './types';

export function deviceFacts(): DeviceFacts {
  return {
    system: `android ${platformApiLevel ?? '?'}`,
    brand,
    osVersion,
    modelName,
    deviceName,
    appVersion: nativeApplicationVersion,
    buildNumber: nativeBuildVersion,
    totalMemory,
  };
}

/** Free bytes of the phone's storage. */
export const freeDiskSpace = (): Promise<number | null> => files.freeSpace();
