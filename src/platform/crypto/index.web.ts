import { type Crypto } from './types';

const browser = globalThis.crypto;

export const crypto: Crypto = {
  randomBytes: (length) => browser.getRandomValues(new Uint8Array(length)),
  async sha256(bytes) {
    return new Uint8Array(await browser.subtle.digest('SHA-256', bytes as Uint8Array<ArrayBuffer>));
  },
};
