import Constants from 'expo-constants';

import { deviceFacts } from '@/platform/device';

/** For people to read. Without an installed app to ask, it's the build's own. */
export function versiAplikasi(): string {
  return deviceFacts().appVersion ?? Constants.expoConfig?.version ?? '0.0.0';
}
