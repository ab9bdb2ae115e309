import { type Crypto } from './types';

const browser = globalThis.crypto;

export const crypto: Crypto = {
  randomBytes: (length) => browser.getRandomValues(new Uint8Array(length)),
  async sha256(bytes) {
    return new Uint8Array(await browser.subtle.digest('SHA-256', bytes as Uint8Array<ArrayBuffer>));
  },
  async pbkdf2Sha256(password, salt, iterations) {
    const key = await browser.subtle.importKey('raw', Uint8Array.from(password), 'PBKDF2', false, ['deriveBits']);
    const algorithm = { name: 'PBKDF2', hash: 'SHA-256', salt: Uint8Array.from(salt), iterations };
    return new Uint8Array(await browser.subtle.deriveBits(algorithm, key, 256));
  },
};
