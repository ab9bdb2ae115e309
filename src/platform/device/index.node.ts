import { files } from '../files';
import { type DeviceFacts } from './types';

/** Tests change it with `jest.replaceProperty`. */
export const facts: DeviceFacts = {
  system: 'android 34',
  brand: 'Merek',
  osVersion: '14',
  modelName: 'Ponsel Uji',
  deviceName: 'HP Lapangan',
  appVersion: '1.0.0',
  buildNumber: '1',
  totalMemory: 8e9,
};

export const deviceFacts = (): DeviceFacts => ({ ...facts });

export const freeDiskSpace = (): Promise<number | null> => files.freeSpace();
