import { createHash, randomBytes } from 'node:crypto';

import { type Crypto } from './types';

export const crypto: Crypto = {
  randomBytes: (length) => Uint8Array.from(randomBytes(length)),
  sha256: (bytes) => Promise.resolve(Uint8Array.from(createHash('sha256').update(bytes).digest())),
};
