import { env } from '@/config/env';

import { isTrustedApiUrl } from './trusted-host';

const BASES = ['bukan alamat', 'https://api.contoh.id', 'http://foto.contoh.id:4100/proksi'];

test.each([
  ['https://api.contoh.id/foto/1?lebar=600#a', true],
  ['https://API.Contoh.id:443/foto', true],
  ['http://foto.contoh.id:4100/lain', true],
  ['http://api.contoh.id/foto', false],
  ['https://api.contoh.id:8443/foto', false],
  ['http://foto.contoh.id/proksi', false],
  ['https://api.contoh.id.lain.id/foto', false],
  ['https://lain.id/https://api.contoh.id', false],
  ['https://nama@api.contoh.id/foto', false],
  ['https://:sandi@api.contoh.id/foto', false],
  ['https://api.contoh.id@lain.id/foto', false],
  ['https://api.contoh.id\\@lain.id/foto', false],
  ['https://api.contoh.id\t.lain.id/foto', false],
  ['https://api.contoh.іd/foto', false], // a Cyrillic і
  ['//api.contoh.id/foto', false],
  ['/foto/1', false],
  ['', false],
])('the token may go to %j: %j', (address, expected) => {
  expect(isTrustedApiUrl(address, BASES)).toBe(expected);
});

test('the servers of the build are trusted without being named', () => {
  expect([env.apiUrl, env.cdnUrl].map((base) => isTrustedApiUrl(`${base}/foto/1`))).toEqual([true, true]);
  expect(isTrustedApiUrl('https://lain.id/foto/1')).toBe(false);
});
