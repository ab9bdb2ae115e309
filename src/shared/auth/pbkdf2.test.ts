import { pbkdf2Sync } from 'node:crypto';

import { crypto } from '@/platform/crypto';
import { fromHex, toHex } from '@/shared/util/hex';

import { pbkdf2Sha256, timingSafeEqualHex, utf8Bytes } from './pbkdf2';

// The first is from RFC 7914, the others are the inputs of RFC 6070 under SHA-256.
test.each([
  [
    ['passwd', 'salt', 1, 64],
    '55ac046e56e3089fec1691c22544b605f94185216dde0465e68b9d57c20dacbc' +
      '49ca9cccf179b645991664b39d77ef317c71b845b1e30bd509112041d3a19783',
  ],
  [['password', 'salt', 4096, 32], 'c5e478d59288c841aa530db6845c4c8d962893a001ce4e11a4963873aa98134a'],
  [
    ['passwordPASSWORDpassword', 'saltSALTsaltSALTsaltSALTsaltSALTsalt', 4096, 40],
    '348c89dbcbd32b2f32d814b8116e84cf2b17347ebc1800181c4e2a1fb8dd53e1c635518c7dac47e9',
  ],
] as const)('derives the published key of %j', async ([password, salt, iterations, length], expected) => {
  const key = await pbkdf2Sha256(crypto.sha256, utf8Bytes(password), utf8Bytes(salt), iterations, length);
  expect(toHex(key)).toBe(expected);
});

test.each([
  ['a', 32],
  ['x'.repeat(64), 20],
  ['kata sandi yang lebih panjang dari satu blok: '.repeat(3), 70],
])('agrees with another implementation on %j, %i bytes', async (password, length) => {
  const key = await pbkdf2Sha256(crypto.sha256, utf8Bytes(password), utf8Bytes('garam'), 3, length);
  expect(toHex(key)).toBe(pbkdf2Sync(password, 'garam', 3, length, 'sha256').toString('hex'));
});

test.each([
  [0, 32, 'pbkdf2: iterations harus bilangan bulat >= 1'],
  [1, 1.5, 'pbkdf2: dkLen harus bilangan bulat >= 1'],
])('refuses %d iterations for %d bytes', async (iterations, length, message) => {
  const none = new Uint8Array();
  await expect(pbkdf2Sha256(crypto.sha256, none, none, iterations, length)).rejects.toThrow(new RangeError(message));
});

test('text becomes UTF-8, and lone surrogates stay apart', () => {
  const text = 'aé€😀';
  expect(toHex(utf8Bytes(text))).toBe(Buffer.from(text).toString('hex'));
  expect(toHex(utf8Bytes('\udfff\ud800'))).toBe('edbfbfeda080');
});

test('hexadecimal text', () => {
  expect(fromHex('00fFa0')).toEqual(Uint8Array.of(0, 255, 160));
  expect(() => fromHex('abc')).toThrow(new RangeError('fromHex: panjang hex harus genap'));
  expect(() => fromHex('0x')).toThrow('fromHex: karakter non-hex');
  expect(timingSafeEqualHex('ab12', 'ab12')).toBe(true);
  expect(timingSafeEqualHex('ab12', 'ab13')).toBe(false);
  expect(timingSafeEqualHex('ab12', 'ab1')).toBe(false);
});
