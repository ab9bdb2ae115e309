import * as SecureStore from 'expo-secure-store';

import { appState } from '../app-state';
import type { SecureStore as Contract } from './types';

/**
 * Android keeps every entry under a key that never leaves its key store; elsewhere this has to be asked for. The first is the library's own.
 *
 * Some phones refuse a key for good, mostly after an update of their system. What lies under it is lost, and the library would go on with it:
 * nobody could sign in before all of the app's data is deleted. So a later one takes its place.
 */
const KEYS = [1, 2, 3, 4, 5].map((number) => ({
  keychainService: `key_v${number}`,
  keychainAccessible: SecureStore.WHEN_UNLOCKED_THIS_DEVICE_ONLY,
}));
type Key = (typeof KEYS)[number];

/** Lies under each key that has taken the place of another. */
const IN_USE = 'dorirur.kunci-pengganti';

function isInUse(key: Key): boolean {
  try {
    return SecureStore.getItem(IN_USE, key) !== null;
  } catch {
    // Only what is there can be refused.
    return true;
  }
}

let present = KEYS.filter(isInUse).at(-1) ?? KEYS[0]!;

async function isAccepted(key: Key): Promise<boolean> {
  try {
    await SecureStore.setItemAsync('dorirur.kunci-uji', '1', key);
    return true;
  } catch {
    return false;
  }
}

/**
 * The reads under way. Each takes a cheap phone up to 60 ms, on a thread that all of Expo's libraries share, and every request to the
 * server needs the same two. That thread does one call after another, so a read may be shared until a change is asked for.
 */
const reads = new Map<string, Promise<string | null>>();

async function replaceLostKey(): Promise<void> {
  // Woken in the background on a locked phone, the app may not use its key, and has lost nothing.
  if (appState.current() === 'background' || (await isAccepted(present))) return;
  for (const key of KEYS.slice(KEYS.indexOf(present) + 1)) {
    if (!(await isAccepted(key))) continue;
    // A key store that was out for a moment refused them all, and may have come back in between.
    if (await isAccepted(present)) return;
    await SecureStore.setItemAsync(IN_USE, '1', key);
    present = key;
    reads.clear();
    return;
  }
}

let replacing: Promise<void> | null = null;

export const secureStorage: Contract = {
  get(name) {
    const read = reads.get(name) ?? SecureStore.getItemAsync(name, present).finally(() => reads.delete(name));
    reads.set(name, read);
    return read;
  },
  set(name, value) {
    reads.delete(name);
    return SecureStore.setItemAsync(name, value, present);
  },
  remove(name) {
    reads.delete(name);
    return SecureStore.deleteItemAsync(name, present);
  },
  open() {
    replacing ??= replaceLostKey().finally(() => {
      replacing = null;
    });
    return replacing;
  },
  getSync: (name) => SecureStore.getItem(name, present),
  setSync(name, value) {
    reads.delete(name);
    SecureStore.setItem(name, value, present);
  },
};
