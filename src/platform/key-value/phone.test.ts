import type * as Disk from '../database/index.node';
import type * as Phone from './index';

/** What an earlier version of the app has left in the library's own file. */
const mockPhone = { canOpen: true, rows: new Map([['lama', 'draf lama']]) };

/** As on the phone: when the library can't open its file at once, it deletes it. */
jest.mock('@react-native-async-storage/async-storage', () => {
  const rows = () => {
    if (!mockPhone.canOpen) mockPhone.rows.clear();
    return mockPhone.rows;
  };
  return {
    getAllKeys: () => Promise.resolve([...rows().keys()]),
    getItem: (key: string) => Promise.resolve(rows().get(key) ?? null),
    setItem: (key: string, value: string) => Promise.resolve(void rows().set(key, value)),
  };
});

function startApp() {
  jest.resetModules();
  const { databaseFaults } = jest.requireActual<typeof Disk>('../database/index.node');
  return { databaseFaults, store: jest.requireActual<typeof Phone>('./index.ts').keyValueStore };
}

test('drafts outlast a start at which the phone is too full to open them', async () => {
  await startApp().store.set('baru', 'draf baru');

  const { databaseFaults, store } = startApp();
  mockPhone.canOpen = false;
  databaseFaults.add(/./, new Error('disk I/O error'));
  await store.get('baru').catch(() => {});
  databaseFaults.clear();
  expect([await store.get('baru'), await store.get('lama')]).toEqual(['draf baru', 'draf lama']);

  // What was taken over once doesn't come back after it was thrown away.
  mockPhone.canOpen = true;
  await store.remove('lama');
  expect(await startApp().store.get('lama')).toBeNull();
});
