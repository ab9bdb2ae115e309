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

/** Everything stored, in plain text: what was there when the store was opened, and what this page has changed since. */
let known: Map<string, string | null> | null = null;

/** Opens the encryption key. It is not extractable, so no script can read it. */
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

async function unseal(sealed: Sealed, key: CryptoKey): Promise<string | null> {
  try {
    const bytes = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: sealed.iv }, key, sealed.text);
    return new TextDecoder().decode(bytes);
  } catch {
    // The key that encrypted this value no longer exists.
    return null;
  }
}

async function openStore(): Promise<CryptoKey> {
  const key = await openKey();
  const [names, values] = await transactValues('readonly', (store) =>
    Promise.all([answer<string[]>(store.getAllKeys()), answer<Sealed[]>(store.getAll())]),
  );
  const texts = await Promise.all(values.map((sealed) => unseal(sealed, key)));
  known = new Map(names.map((name, i) => [name, texts[i] ?? null]));
  return key;
}

async function getKey(): Promise<CryptoKey> {
  opening ??= openStore();
  return opening.catch((failure: unknown) => {
    opening = null;
    throw failure;
  });
}

function getKnown(): Map<string, string | null> {
  if (!known) throw new Error("The browser's secrets aren't read yet.");
  return known;
}

export const secureStorage: SecureStore = {
  async get(name) {
    const key = await getKey();
    const sealed = await transactValues('readonly', (values) => answer<Sealed | undefined>(values.get(name)));
    return sealed ? unseal(sealed, key) : null;
  },
  async set(name, value) {
    const key = await getKey();
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const text = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(value));
    await transactValues('readwrite', (values) => answer(values.put({ iv, text } satisfies Sealed, name)));
    known?.set(name, value);
  },
  async remove(name) {
    await transactValues('readwrite', (values) => answer(values.delete(name)));
    known?.delete(name);
  },
  getSync: (name) => getKnown().get(name) ?? null,
  setSync(name, value) {
    getKnown().set(name, value);
    secureStorage.set(name, value).catch(() => {});
  },
  async open() {
    await getKey();
  },
};
