import { answer, createBrowserStore } from '../indexed-db';
import type { KeyValueStore } from './types';

/** All of `localStorage` holds five million characters. The lists of two users would leave no room for a draft. */
const MAX_LENGTH = 100_000;
/** What stands there under the key of a longer text, which is in the browser's database. */
const ELSEWHERE = 'in-database';

const transact = createBrowserStore('key-value');

export const keyValueStore: KeyValueStore = {
  async get(key) {
    const value = localStorage.getItem(key);
    if (value !== ELSEWHERE) return value;
    return (await transact('readonly', (texts) => answer<string | undefined>(texts.get(key)))) ?? null;
  },
  /** A longer text that a shorter one replaces stays in the database until the key is removed: it may just be read. */
  async set(key, value) {
    if (value.length <= MAX_LENGTH) return localStorage.setItem(key, value);
    await transact('readwrite', (texts) => answer(texts.put(value, key)));
    localStorage.setItem(key, ELSEWHERE);
  },
  async remove(key) {
    localStorage.removeItem(key);
    await transact('readwrite', (texts) => answer(texts.delete(key)));
  },
};
