import { secrets, secureStorage, secureStoreFaults } from '@/platform/secure-store/index.node';

import { secureStore } from './storage';

test('what is missing or unreadable reads as nothing', async () => {
  await secureStore.setJSON('uji.benar', { a: [1] });
  await secureStore.set('uji.kosong', '');
  await secureStore.set('uji.rusak', '{broken');
  const keys = ['uji.benar', 'uji.kosong', 'uji.rusak', 'uji.tidak-ada'];
  expect(await Promise.all(keys.map((key) => secureStore.getJSON(key)))).toEqual([{ a: [1] }, null, null, null]);
});

test('a key store that fails for a moment, as while the app starts, is asked again', async () => {
  const locked = () => {
    throw new Error('terkunci');
  };
  jest.spyOn(secrets, 'set').mockImplementationOnce(locked);
  await secureStore.setJSON('uji.peta', { folder: 'peta' });
  jest.spyOn(secrets, 'get').mockImplementationOnce(locked).mockImplementationOnce(locked);
  expect(await secureStore.getJSON('uji.peta')).toEqual({ folder: 'peta' });
});

test('a key store that goes on failing may begin anew before the last try', async () => {
  secureStoreFaults.add(/uji\.baru$/);
  jest.spyOn(secureStorage, 'open').mockImplementationOnce(() => Promise.resolve(secureStoreFaults.clear()));
  await secureStore.set('uji.baru', 'isi');
  expect(secrets.get('uji.baru')).toBe('isi');
});

test('only a failed write reaches the caller', async () => {
  secureStoreFaults.add(/uji$/, new Error('terkunci'));
  expect(await secureStore.get('uji')).toBeNull();
  await secureStore.remove('uji');
  await expect(secureStore.setJSON('uji', 1)).rejects.toThrow('terkunci');
});
