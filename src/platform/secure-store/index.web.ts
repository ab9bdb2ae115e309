import { answer, createBrowserStore } from '../indexed-db';
import type { SecureStore } from './types';

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  text: ArrayBuffer;
}

const transactKeys = createBrowserStore('secure-store-key');
const transactValues = createBrowserStore('secure-store');
const KEY = 'AES-GCM';

let opening: Promise<CryptoKey> | null = null;

/** The browser hands it out for use only: no script can read it. */
async function openKey(): Promise<CryptoKey> {
  const find = (keys: IDBObjectStore) => answer<CryptoKey | undefined>(keys.get(KEY));
  const existing = await transactKeys('readonly', find);
  if (existing) return existing;
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  return transactKeys('readwrite', async (keys) => {
    // Another page may have been faster, and have used its key already.
    const first = await find(keys);
    if (!first) await answer(keys.put(made, KEY));
    return first ?? made;
  });
}

async function getKey(): Promise<CryptoKey> {
  opening ??= openKey();
  return opening.catch((failure: unknown) => {
    opening = null;
    throw failure;
  });
}

export const secureStorage: SecureStore = {
  async get(name) {
    const sealed = await transactValues('readonly', (values) => answer<Sealed | undefined>(values.get(name)));
    if (!sealed) return null;
    const key = await getKey();
    try {
      const bytes = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: sealed.iv }, key, sealed.text);
      return new TextDecoder().decode(bytes);
    } catch {
      // The key it was sealed with is gone.
      return null;
    }
  },
  async set(name, value) {
    const key = await getKey();
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const text = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(value));
    await transactValues('readwrite', (values) => answer(values.put({ iv, text } satisfies Sealed, name)));
  },
  async remove(name) {
    await transactValues('readwrite', (values) => answer(values.delete(name)));
  },
};
