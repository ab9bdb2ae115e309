import { crypto } from '@/platform/crypto';

import { iterationsFor, matchesVerifier } from './password-verifier';

test.each([
  [0, 600_000],
  [2, 600_000],
  [3, 400_000],
  [7, 171_000],
  [57, 21_000],
  [58, 20_000],
  [2999, 20_000],
  [3000, 20_000],
])('a phone that takes %d ms for the probe gets %d iterations', (probeMs, iterations) => {
  expect(iterationsFor(probeMs)).toBe(iterations);
});

test.each([
  ['the platform', crypto.pbkdf2Sha256],
  ['the app itself, as on the phone', undefined],
])('a stored password is recognised when %s derives the key', async (_, pbkdf2Sha256) => {
  const own = crypto.pbkdf2Sha256;
  crypto.pbkdf2Sha256 = pbkdf2Sha256;
  const verifier = {
    salt: '73616c74',
    iterations: 2,
    hash: 'ae4d0c95af6b46d32d0adff928f06dd02a303f8ef3c251dfd6e2d85a95474c43',
  };
  const results = [await matchesVerifier('password', verifier), await matchesVerifier('passwort', verifier)];
  crypto.pbkdf2Sha256 = own;
  expect(results).toEqual([true, false]);
});
