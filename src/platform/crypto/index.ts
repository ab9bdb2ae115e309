import { CryptoDigestAlgorithm, digest, digestStringAsync, getRandomValues } from 'expo-crypto';

import { type Crypto } from './types';

/** The phone's digest blocks the script thread, and a password takes thousands: touches get their turn this often. */
const MAX_BLOCKED_MS = 12;
let lastPause = 0;

async function letOthersRun(): Promise<void> {
  if (performance.now() - lastPause < MAX_BLOCKED_MS) return;
  // Any call that the phone answers from another thread. A timer would wait for as long as the app is in the background.
  await digestStringAsync(CryptoDigestAlgorithm.SHA256, '');
  lastPause = performance.now();
}

export const crypto: Crypto = {
  // Not `getRandomBytes`: in development that one may fall back on Math.random.
  randomBytes: (length) => getRandomValues(new Uint8Array(length)),
  async sha256(bytes) {
    await letOthersRun();
    return new Uint8Array(await digest(CryptoDigestAlgorithm.SHA256, bytes as Uint8Array<ArrayBuffer>));
  },
};
