import AsyncStorage from '@react-native-async-storage/async-storage';

import type * as Phone from './index';

/** As on the phone: a row of more than 2 MB is stored, but no longer read. */
jest.mock('@react-native-async-storage/async-storage', () => {
  const rows = new Map<string, string>();
  const read = (key: string) => {
    const value = rows.get(key) ?? null;
    if (Buffer.byteLength(value ?? '') > 2 ** 21) throw new Error('Row too big to fit into CursorWindow');
    return value;
  };
  const later = <Answer>(answer: () => Answer) => Promise.resolve().then(answer);
  return {
    getItem: jest.fn((key: string) => later(() => read(key))),
    multiGet: (keys: string[]) => later(() => keys.map((key) => [key, read(key)])),
    setItem: (key: string, value: string) => later(() => void rows.set(key, value)),
    getAllKeys: () => later(() => [...rows.keys()]),
    multiRemove: (keys: string[]) => later(() => keys.forEach((key) => rows.delete(key))),
    multiSet: (pairs: [string, string][]) => later(() => pairs.forEach(([key, value]) => rows.set(key, value))),
  };
});
const { keyValueStore } = jest.requireActual<typeof Phone>('./index.ts');

const list = (rows: number) =>
  JSON.stringify(Array.from({ length: rows }, (_, id) => ({ id, nama: 'Gardu ✓ 😀😀😀' })));

test('a list of any length is read as it was stored, and a shorter one takes its place', async () => {
  for (const rows of [100_000, 60_000, 1]) {
    await keyValueStore.set('k', list(rows));
    expect((await keyValueStore.get('k')) === list(rows)).toBe(true);
  }
});

test('a list that is replaced while it is read is never mixed with the new one', async () => {
  await keyValueStore.set('k', list(100_000));
  const before = await AsyncStorage.getItem('k');
  await keyValueStore.set('k', list(60_000));
  jest.mocked(AsyncStorage.getItem).mockResolvedValueOnce(before);
  expect((await keyValueStore.get('k')) === list(60_000)).toBe(true);
});

test('nothing of a removed list stays on the phone, also when a shorter one had taken its place', async () => {
  await keyValueStore.set('lain', 'tetap');
  for (const lengths of [[100_000], [100_000, 1]]) {
    for (const rows of lengths) await keyValueStore.set('k', list(rows));
    await keyValueStore.remove('k');
    expect(await AsyncStorage.getAllKeys()).toEqual(['lain']);
  }
});
