import type * as Disk from '../database/index.node';
import type * as Files from '../files/index.node';
import type * as Phone from './index';

/** What an earlier version of the app has left in the library's own file. */
const mockPhone = {
  canOpen: true,
  rows: new Map([
    ['lama', 'draf lama'],
    ['daftar', 'in-parts:2'],
    ['daftar#0', 'satu '],
    ['daftar#1', 'dua'],
    ['besar', 'terlalu panjang'],
  ]),
  unreadable: new Map([['besar', 'Row too big to fit into CursorWindow']]),
};

/** As on the phone: when the library can't open its file at once, it deletes it. */
jest.mock('@react-native-async-storage/async-storage', () => {
  const rows = () => {
    if (!mockPhone.canOpen) mockPhone.rows.clear();
    return mockPhone.rows;
  };
  return {
    getAllKeys: () => Promise.resolve([...rows().keys()]),
    getItem(key: string) {
      const failure = mockPhone.unreadable.get(key);
      return failure ? Promise.reject(new Error(failure)) : Promise.resolve(rows().get(key) ?? null);
    },
  };
});

function startApp() {
  jest.resetModules();
  const { databaseFaults } = jest.requireActual<typeof Disk>('../database/index.node');
  const { files } = jest.requireActual<typeof Files>('../files/index.node');
  return { databaseFaults, files, store: jest.requireActual<typeof Phone>('./index.ts').keyValueStore };
}

test('an update takes over what an earlier version has stored, whatever it meets on the way', async () => {
  const full = startApp();
  // Some room was left for the table, but none for the texts.
  full.databaseFaults.add(/^INSERT/, new Error('database or disk is full'));
  await expect(full.store.get('lama')).rejects.toThrow('full');

  const { files, store } = startApp();
  const room = jest.spyOn(files, 'freeSpace').mockResolvedValue(1e6);
  mockPhone.canOpen = false;
  await expect(store.get('lama')).rejects.toThrow('No space left');
  room.mockRestore();
  mockPhone.canOpen = true;

  mockPhone.unreadable.set('lama', 'Could not allocate CursorWindow');
  await expect(store.get('lama')).rejects.toThrow('allocate');
  mockPhone.unreadable.delete('lama');
  const stored = await Promise.all(['lama', 'daftar', 'daftar#0', 'besar'].map((key) => store.get(key)));
  expect(stored).toEqual(['draf lama', 'satu dua', null, null]);
});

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
