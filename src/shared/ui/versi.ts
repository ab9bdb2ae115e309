import Constants from 'expo-constants';

import { deviceFacts } from '@/platform/device';

/** The version to show. Where no installed app can be asked, it is that of the build. */
export function versiAplikasi(): string {
  return deviceFacts().appVersion ?? Constants.expoConfig?.version ?? '0.0.0';
}
