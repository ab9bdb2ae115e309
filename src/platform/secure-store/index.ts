import * as SecureStore from 'expo-secure-store';

import type { SecureStore as Contract } from './types';

/** Android keeps every entry under a key that never leaves its key store; elsewhere this has to be asked for. */
const OPTIONS = { keychainAccessible: SecureStore.WHEN_UNLOCKED_THIS_DEVICE_ONLY };

export const secureStorage: Contract = {
  get: (key) => SecureStore.getItemAsync(key, OPTIONS),
  set: (key, value) => SecureStore.setItemAsync(key, value, OPTIONS),
  remove: (key) => SecureStore.deleteItemAsync(key, OPTIONS),
  getSync: (key) => SecureStore.getItem(key, OPTIONS),
  setSync: (key, value) => SecureStore.setItem(key, value, OPTIONS),
  open: () => Promise.resolve(),
};
