import { type DeviceFacts } from './types';

/** Tests change it with `jest.replaceProperty`. */
export const facts: DeviceFacts = {
  osVersion: '14',
  modelName: 'Ponsel Uji',
  deviceName: 'HP Lapangan',
  appVersion: '1.0.0',
  totalMemory: 8e9,
};

export const deviceFacts = (): DeviceFacts => ({ ...facts });
