import { createHash, pbkdf2Sync, randomBytes } from 'node:crypto';

import { type Crypto } from './types';

export const crypto: Crypto = {
  randomBytes: (length) => Uint8Array.from(randomBytes(length)),
  sha256: (bytes) => Promise.resolve(Uint8Array.from(createHash('sha256').update(bytes).digest())),
  pbkdf2Sha256: (password, salt, iterations) =>
    Promise.resolve(Uint8Array.from(pbkdf2Sync(password, salt, iterations, 32, 'sha256'))),
};
