import AsyncStorage from '@react-native-async-storage/async-storage';

import { openDatabase } from '../database';
import type { KeyValueStore } from './types';

/**
 * A database of our own, since drafts lie here. The library for such texts deletes all of them when it can't open its file at
 * once, as on a full phone. It also can't read one of more than 2 MB.
 */
const db = openDatabase('key-value.db');

let preparation: Promise<void> | null = null;

/** Earlier versions had the texts in that library. One that is too long for it was only fetched, and will be again. */
async function takeOver(): Promise<void> {
  for (const key of await AsyncStorage.getAllKeys()) {
    const value = await AsyncStorage.getItem(key).catch(() => null);
    if (value !== null) await db.run('INSERT OR IGNORE INTO texts VALUES (?, ?)', [key, value]);
  }
  await db.run('PRAGMA user_version = 1');
}

async function prepare(): Promise<void> {
  // With a write-ahead log, a full phone couldn't even read.
  await db.run('PRAGMA journal_mode = TRUNCATE');
  await db.run('CREATE TABLE IF NOT EXISTS texts (key TEXT PRIMARY KEY, value TEXT NOT NULL)');
  const stored = await db.first<{ user_version: number }>('PRAGMA user_version');
  if (stored?.user_version === 0) await takeOver();
}

/** Gives the database once its table is there. After a failure the next call tries again. */
async function opened() {
  preparation ??= prepare().catch((failure: unknown) => {
    preparation = null;
    throw failure;
  });
  await preparation;
  return db;
}

export const keyValueStore: KeyValueStore = {
  async get(key) {
    const row = await (await opened()).first<{ value: string }>('SELECT value FROM texts WHERE key = ?', [key]);
    return row && row.value;
  },
  async set(key, value) {
    await (await opened()).run('INSERT OR REPLACE INTO texts VALUES (?, ?)', [key, value]);
  },
  async remove(key) {
    await (await opened()).run('DELETE FROM texts WHERE key = ?', [key]);
  },
};
