import { secrets, secureStorage, secureStoreFaults } from './index.node';
import { secureStoreContract } from './test-contract';

test.each(secureStoreContract)('$title', async ({ run, expected }) => {
  expect(await run(secureStorage)).toEqual(expected);
});

test('outlasts a restart of the app, and fails on demand', async () => {
  await secureStorage.set('uji.token', 'abc');
  jest.resetModules();
  const restarted = jest.requireActual<{ secureStorage: typeof secureStorage }>('./index.node');
  expect(await restarted.secureStorage.get('uji.token')).toBe('abc');

  secureStoreFaults.add(/^set uji\.token/);
  await expect(secureStorage.set('uji.token', 'baru')).rejects.toThrow();
  secureStoreFaults.clear();
  expect(secrets.get('uji.token')).toBe('abc');
});
