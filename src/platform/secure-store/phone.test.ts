import type * as AppState from '../app-state/index.node';
import type * as Phone from './index';

/** The phone's key store: what lies in it, by key and name, which keys it refuses, and how many texts it has decrypted. */
const mockStore = {
  entries: new Map<string, string>(),
  refuses: (_key: string) => false,
  reads: 0,
  /** What the next asynchronous reads wait for. */
  busy: null as Promise<void> | null,
};

interface Options {
  keychainService: string;
}

jest.mock('expo-secure-store', () => {
  const crypt = (text: string, { keychainService }: Options) => {
    if (mockStore.refuses(keychainService)) throw new Error('Keystore operation failed');
    return text;
  };
  const place = (name: string, { keychainService }: Options) => `${keychainService}-${name}`;
  const setItem = (name: string, text: string, options: Options) =>
    void mockStore.entries.set(place(name, options), crypt(text, options));
  function getItem(name: string, options: Options): string | null {
    const text = mockStore.entries.get(place(name, options));
    if (text === undefined) return null;
    mockStore.reads += 1;
    return crypt(text, options);
  }
  return {
    setItem,
    getItem,
    setItemAsync: async (...entry: Parameters<typeof setItem>) => Promise.resolve(setItem(...entry)),
    async getItemAsync(...entry: Parameters<typeof getItem>) {
      if (mockStore.busy) await mockStore.busy;
      return getItem(...entry);
    },
    deleteItemAsync: async (name: string, options: Options) =>
      Promise.resolve(void mockStore.entries.delete(place(name, options))),
  };
});

function startApp() {
  jest.resetModules();
  return jest.requireActual<typeof Phone>('./index.ts').secureStorage;
}

beforeEach(async () => {
  mockStore.entries.clear();
  mockStore.refuses = () => false;
  mockStore.busy = null;
  await startApp().set('uji.sesi', 'lama');
});

test('each key that the phone refuses for good is replaced, and never used again', async () => {
  const lost: string[] = [];
  mockStore.refuses = (key) => lost.includes(key);
  for (const key of ['key_v1', 'key_v2']) {
    lost.push(key);
    const store = startApp();
    await store.open();
    expect(await store.get('uji.sesi')).toBeNull();
    await store.set('uji.sesi', `setelah ${key}`);
    expect(await startApp().get('uji.sesi')).toBe(`setelah ${key}`);
  }
  // Neither when a start finds the last one out of reach, nor when the first ones are back.
  lost.push('key_v3');
  const store = startApp();
  lost.length = 0;
  for (const started of [store, startApp()]) expect(await started.get('uji.sesi')).toBe('setelah key_v2');
});

test.each([1, 3, 5])('a key store that is back after %i refusals has lost nothing', async (refusals) => {
  const store = startApp();
  let left = refusals;
  mockStore.refuses = () => left-- > 0;
  await store.open();
  left = 0;
  for (const started of [store, startApp()]) expect(await started.get('uji.sesi')).toBe('lama');
});

test('a key that a sleeping phone refuses isn’t replaced', async () => {
  const store = startApp();
  jest.requireActual<typeof AppState>('../app-state/index.node').setAppState('background');
  mockStore.refuses = (key) => key === 'key_v1';
  await store.open();
  mockStore.refuses = () => false;
  for (const started of [store, startApp()]) expect(await started.get('uji.sesi')).toBe('lama');
});

test('a read that the lost key still refuses isn’t shared under the next one', async () => {
  const store = startApp();
  mockStore.refuses = (key) => key === 'key_v1';
  let goOn = () => {};
  mockStore.busy = new Promise((resolve) => (goOn = resolve));
  const early = store.get('uji.sesi');
  await store.open();
  const late = store.get('uji.sesi');
  goOn();
  await expect(early).rejects.toThrow();
  expect(await late).toBeNull();
});

test('who asks at the same time shares one read, but nobody gets what was there before a change', async () => {
  const store = startApp();
  mockStore.reads = 0;
  const early = [store.get('uji.sesi'), store.get('uji.sesi')];
  const changes = [store.set('uji.sesi', 'baru')];
  const late = [store.get('uji.sesi'), store.get('uji.sesi')];
  changes.push(store.remove('uji.sesi'));
  expect(await Promise.all([...early, ...late, store.get('uji.sesi')])).toEqual(['lama', 'lama', 'baru', 'baru', null]);
  expect(mockStore.reads).toBe(2);
  await Promise.all(changes);
});
