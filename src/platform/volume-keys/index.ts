import { DeviceEventEmitter, NativeModules } from 'react-native';
import type * as Library from 'react-native-volume-manager';

import { requireTerjaga } from '../guarded';
import type { LoadVolume } from './types';

export const loadVolume: LoadVolume = () => {
  if (!NativeModules.VolumeManager) return null;
  try {
    // oxlint-disable-next-line typescript/no-require-imports -- Only `require` loads at a moment that we can guard.
    const { VolumeManager } = requireTerjaga(() => require('react-native-volume-manager') as typeof Library);
    return {
      get: async () => (await VolumeManager.getVolume()).volume,
      set: (volume) => VolumeManager.setVolume(volume, { type: 'music', showUI: false }),
      setPanel: (panel) => VolumeManager.showNativeVolumeUI({ enabled: panel === 'shown' }),
      subscribe(listener) {
        const subscriptions = [
          VolumeManager.addVolumeListener(listener),
          // From `native/AppActivity.kt`.
          DeviceEventEmitter.addListener('volumeKeyUp', listener),
        ];
        return () => subscriptions.forEach((subscription) => subscription.remove());
      },
    };
  } catch {
    return null;
  }
};
