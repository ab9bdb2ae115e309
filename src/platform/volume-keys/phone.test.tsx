import { DeviceEventEmitter, NativeModules } from 'react-native';

import type * as Phone from './index';

const mockListeners = new Set<() => void>();
jest.mock('react-native-volume-manager', () => ({
  VolumeManager: {
    addVolumeListener(listener: () => void) {
      mockListeners.add(listener);
      return { remove: () => mockListeners.delete(listener) };
    },
  },
}));
const { loadVolume } = jest.requireActual<typeof Phone>('./index.ts');

test('a volume key is heard when it changes the volume and when it is let go, as long as somebody listens', () => {
  NativeModules.VolumeManager = {};
  const heard = jest.fn();
  const press = () => {
    mockListeners.forEach((tell) => tell());
    DeviceEventEmitter.emit('volumeKeyUp');
  };
  const stop = loadVolume()!.subscribe(heard);
  press();
  stop();
  press();
  expect(heard).toHaveBeenCalledTimes(2);
});
