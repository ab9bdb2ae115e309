import AsyncStorage from '@react-native-async-storage/async-storage';

import { openDatabase } from '../database';
import { files } from '../files';
import type { KeyValueStore } from './types';

/**
 * A database of our own, since drafts lie here. The library for such texts deletes all of them when it can't open its file at
 * once, as on a full phone. It also can't read one of more than 2 MB.
 */
const db = openDatabase('key-value.db');

let preparation: Promise<void> | null = null;

/** More than the drafts and lists of several officers take. */
const ROOM_TO_MOVE = 12 * 2 ** 20;

/** How Android says that a text is too long to be read. After any other failure it may be readable the next time. */
const TOO_LONG = /too big|couldn't read row/i;

async function readEarlier(key: string): Promise<string | null> {
  const value = await AsyncStorage.getItem(key).catch((failure: unknown) => {
    if (TOO_LONG.test(String(failure))) return null;
    throw failure;
  });
  const count = /^in-parts:(\d+)$/.exec(value ?? '')?.[1];
  if (!count) return value;
  const parts: (string | null)[] = [];
  while (parts.length < Number(count)) parts.push(await readEarlier(`${key}#${parts.length}`));
  return parts.includes(null) ? null : parts.join('');
}

/**
 * Earlier versions had the texts in that library, long ones in parts. One that is too long for it was only fetched, and will
 * be again. The library is not even opened before there is room.
 */
async function takeOver(): Promise<void> {
  if ((await files.freeSpace().catch(() => Infinity)) < ROOM_TO_MOVE)
    throw new Error('No space left to take over the texts.');
  const keys = await AsyncStorage.getAllKeys();
  for (const key of keys.filter((one) => !/#\d+$/.test(one))) {
    const value = await readEarlier(key);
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
