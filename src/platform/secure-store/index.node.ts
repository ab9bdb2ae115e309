import { testPhone } from '@/platform/test-phone';

import { createFaults } from '../test-faults';
import type { SecureStore } from './types';

/** Everything stored, by key. */
export const secrets = testPhone.secrets;

/** Matched against "get", "set" or "remove" and the key, such as "set dorirur.auth.token". */
export const secureStoreFaults = createFaults();

export const secureStorage: SecureStore = {
  async get(key) {
    await secureStoreFaults.check(`get ${key}`);
    return secrets.get(key) ?? null;
  },
  async set(key, value) {
    await secureStoreFaults.check(`set ${key}`);
    secrets.set(key, value);
  },
  async remove(key) {
    await secureStoreFaults.check(`remove ${key}`);
    secrets.delete(key);
  },
  getSync: (key) => secrets.get(key) ?? null,
  setSync: (key, value) => void secrets.set(key, value),
  open: () => Promise.resolve(),
};
