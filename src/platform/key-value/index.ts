import { openAndroidDatabase, openDatabase } from '../database';
import type { Database } from '../database/types';
import { TEXTS_LOST, type KeyValueStore } from './types';

/** With a write-ahead log, a full phone couldn't even read. */
const withoutLog = (file: Database) => file.run('PRAGMA journal_mode = TRUNCATE');

const createTable = (file: Database) =>
  file.run('CREATE TABLE IF NOT EXISTS texts (key TEXT PRIMARY KEY, value TEXT NOT NULL)');

const write = (file: Database, key: string, value: string) =>
  file.run('INSERT OR REPLACE INTO texts VALUES (?, ?)', [key, value]);

/**
 * A database of our own, since drafts lie here. The library for such texts deletes all of them when it can't open its file at
 * once, as on a full phone. It also can't read one of more than 2 MB.
 */
const db = openDatabase('key-value.db', {
  prepare: (file) => withoutLog(file).then(() => createTable(file)),
  needed: ['texts'],
  onMended: async (file, { isWhole }) => {
    if (!isWhole) await write(file, TEXTS_LOST, 'true');
  },
});

/**
 * That library's file, which earlier versions of the app used. A text stays there until it is stored anew, so that a phone
 * without any room can still read it. The library itself must never open it again: it could delete all, and two engines in one
 * app would break each other's locks.
 */
const earlier = openAndroidDatabase('RKStorage');

/** A new phone has no earlier texts, and one that was always full none of our own. */
async function ifTableExists<Result>(work: Promise<Result>): Promise<Result | null> {
  try {
    return await work;
  } catch (failure) {
    if (/no such table/i.test(String(failure))) return null;
    throw failure;
  }
}

interface Row {
  value: string;
}

async function readEarlier(key: string): Promise<string | null> {
  const row = await ifTableExists(earlier.first<Row>('SELECT value FROM catalystLocalStorage WHERE key = ?', [key]));
  // Long ones stand there in parts.
  const count = /^in-parts:(\d+)$/.exec(row?.value ?? '')?.[1];
  if (!row || !count) return row && row.value;
  const parts: (string | null)[] = [];
  while (parts.length < Number(count)) parts.push(await readEarlier(`${key}#${parts.length}`));
  return parts.includes(null) ? null : parts.join('');
}

const removeEarlier = (key: string) =>
  earlier.run("DELETE FROM catalystLocalStorage WHERE key = ? OR substr(key, 1, length(?) + 1) = ? || '#'", [
    key,
    key,
    key,
  ]);

/** Whether earlier texts count. Some phones have moved them here already, and may have deleted some since. */
async function prepare(): Promise<boolean> {
  await withoutLog(db);
  const stored = await db.first<{ user_version: number }>('PRAGMA user_version');
  if (stored?.user_version === 1) return false;
  await withoutLog(earlier).catch(() => {});
  return true;
}

let preparation: Promise<boolean> | null = null;

/** After a failure the next call tries again. */
function hasEarlier(): Promise<boolean> {
  preparation ??= prepare().catch((failure: unknown) => {
    preparation = null;
    throw failure;
  });
  return preparation;
}

export const keyValueStore: KeyValueStore = {
  async get(key) {
    const mayBeEarlier = await hasEarlier();
    const row = await ifTableExists(db.first<Row>('SELECT value FROM texts WHERE key = ?', [key]));
    if (row) return row.value;
    return mayBeEarlier ? readEarlier(key) : null;
  },
  async set(key, value) {
    await hasEarlier();
    await createTable(db);
    await write(db, key, value);
  },
  async remove(key) {
    // The earlier text goes first: once ours is gone, it would count again.
    if (await hasEarlier()) await ifTableExists(removeEarlier(key));
    await ifTableExists(db.run('DELETE FROM texts WHERE key = ?', [key]));
  },
};
