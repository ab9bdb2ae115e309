import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';

import Sqlite from 'better-sqlite3';

import { testPhone } from '@/platform/test-phone';

import type * as Disk from '../database/index.node';
import type * as Phone from './index';
import { TEXTS_LOST } from './types';

function startApp() {
  jest.resetModules();
  const { databaseFaults } = jest.requireActual<typeof Disk>('../database/index.node');
  return { databaseFaults, store: jest.requireActual<typeof Phone>('./index.ts').keyValueStore };
}

const FULL = new Error('database or disk is full');

/** What an earlier version of the app has left in the file of the library that it used. */
function leaveEarlierTexts(): void {
  mkdirSync(`${testPhone.folder}/databases`, { recursive: true });
  const file = new Sqlite(`${testPhone.folder}/databases/RKStorage`);
  file.exec('CREATE TABLE catalystLocalStorage (key TEXT PRIMARY KEY, value TEXT NOT NULL)');
  const row = file.prepare('INSERT INTO catalystLocalStorage VALUES (?, ?)');
  row.run('lama', 'draf lama');
  row.run('daftar', 'in-parts:2');
  row.run('daftar#0', 'satu ');
  row.run('daftar#1', 'dua');
  file.close();
}

test('a new phone stores texts, and has none before', async () => {
  const { store } = startApp();
  expect(await store.get('lama')).toBeNull();
  await store.remove('lama');
  await store.set('baru', 'draf baru');
  expect(await startApp().store.get('baru')).toBe('draf baru');
});

test('after an update the drafts can be read on a phone that has no room for anything, and changed once it has some', async () => {
  leaveEarlierTexts();
  const { databaseFaults, store } = startApp();
  databaseFaults.add(/^(CREATE|INSERT|DELETE)/, FULL);
  expect(await Promise.all(['lama', 'daftar', 'lain'].map((key) => store.get(key)))).toEqual([
    'draf lama',
    'satu dua',
    null,
  ]);
  await expect(store.set('lama', 'lebih baru')).rejects.toThrow('full');
  await expect(store.remove('daftar')).rejects.toThrow('full');
  databaseFaults.clear();

  expect(await store.get('daftar')).toBe('satu dua');
  await store.set('lama', 'lebih baru');
  await store.remove('daftar');
  const { store: nextStart } = startApp();
  expect([await nextStart.get('lama'), await nextStart.get('daftar')]).toEqual(['lebih baru', null]);
  await nextStart.remove('lama');
  expect(await startApp().store.get('lama')).toBeNull();
});

test('drafts that can’t be read for a moment aren’t taken for none', async () => {
  const { databaseFaults, store } = startApp();
  databaseFaults.add(/./, new Error('disk I/O error'));
  await expect(store.get('baru')).rejects.toThrow('I/O');
  databaseFaults.clear();
  databaseFaults.add(/catalystLocalStorage/, new Error('unable to open database file'));
  await expect(store.get('lama')).rejects.toThrow('open');
  databaseFaults.clear();
  expect(await store.get('baru')).toBe('draf baru');
});

test('what an earlier version has moved counts only as it is now', async () => {
  const { store } = startApp();
  const file = new Sqlite(`${testPhone.folder}/databases/RKStorage`);
  file.exec("INSERT INTO catalystLocalStorage VALUES ('dibuang', 'draf yang sudah dibuang')");
  file.close();
  expect(await store.get('dibuang')).not.toBeNull();
  const moved = new Sqlite(`${testPhone.folder}/documents/SQLite/key-value.db`);
  moved.pragma('user_version = 1');
  moved.close();
  expect(await startApp().store.get('dibuang')).toBeNull();
});

test('a damaged file costs only the drafts that can’t be read, and takes new ones', async () => {
  const file = `${testPhone.folder}/documents/SQLite/key-value.db`;
  const PAGE = 4096;
  // The third page is the index of the keys.
  writeFileSync(file, readFileSync(file).fill('x', 2 * PAGE, 3 * PAGE));
  const { store } = startApp();
  expect(await Promise.all(['baru', 'dibuang', TEXTS_LOST].map((key) => store.get(key)))).toEqual([
    'draf baru',
    null,
    null,
  ]);

  writeFileSync(file, 'x'.repeat(PAGE));
  const { store: nextStart } = startApp();
  expect([await nextStart.get('baru'), await nextStart.get(TEXTS_LOST)]).toEqual([null, 'true']);
  await nextStart.set('baru', 'draf berikutnya');
  expect(await startApp().store.get('baru')).toBe('draf berikutnya');
});
