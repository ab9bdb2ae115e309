import { nativeApplicationVersion } from 'expo-application';
import { deviceName, modelName, osVersion, totalMemory } from 'expo-device';

import { type DeviceFacts } from './types';

export function deviceFacts(): DeviceFacts {
  return { osVersion, modelName, deviceName, appVersion: nativeApplicationVersion, totalMemory };
}
