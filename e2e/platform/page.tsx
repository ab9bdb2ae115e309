import { AppRegistry } from 'react-native';
import { create } from 'zustand';

import { crypto as phoneCrypto } from '@/platform/crypto';
import { openDatabase } from '@/platform/database';
import { databaseContract } from '@/platform/database/test-contract';
import { files } from '@/platform/files';
import { filesContract } from '@/platform/files/test-contract';
import { Image } from '@/platform/image';
import { editImage } from '@/platform/image-editor';
import { answer } from '@/platform/indexed-db';
import { keyValueStore } from '@/platform/key-value';
import { geolocation } from '@/platform/location';
import { openReplica } from '@/platform/replica';
import { secureStorage } from '@/platform/secure-store';
import { secureStoreContract } from '@/platform/secure-store/test-contract';
import { untilAlone } from '@/platform/single-page';
import type { ContractCase } from '@/platform/test-case';
import { appendFile } from '@/platform/upload';
import { uploadContract } from '@/platform/upload/test-contract';

const ONE_PIXEL = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8DwHwAFBQIAX8jx0gAAAABJRU5ErkJggg==';

async function runCases<Ability>(cases: ContractCase<Ability>[], ability: Ability): Promise<[string, unknown][]> {
  const results: [string, unknown][] = [];
  for (const one of cases) results.push([one.title, await one.run(ability)]);
  return results;
}

const contracts: Record<string, () => Promise<[string, unknown][]>> = {
  database: () => runCases(databaseContract, openDatabase),
  files: () => runCases(filesContract, files),
  secureStore: () => runCases(secureStoreContract, secureStorage),
  upload: () => runCases(uploadContract, { appendFile, files }),
};

/** Everything in the browser's own databases, as text. */
async function dumpBrowserStores(): Promise<string> {
  const found: unknown[] = [];
  for (const { name = '' } of await indexedDB.databases()) {
    const database = await answer<IDBDatabase>(indexedDB.open(name));
    for (const store of Array.from(database.objectStoreNames)) {
      const values = database.transaction(store).objectStore(store);
      found.push(await answer(values.getAllKeys()), await answer(values.getAll()));
    }
  }
  const asText = (_: string, value: unknown) =>
    value instanceof ArrayBuffer ? new TextDecoder().decode(value) : value;
  return JSON.stringify(found, asText);
}

const temporaryAddresses = new Set<string>();
const [createAddress, revokeAddress] = [URL.createObjectURL.bind(URL), URL.revokeObjectURL.bind(URL)];
URL.createObjectURL = (blob) => {
  const address = createAddress(blob);
  temporaryAddresses.add(address);
  return address;
};
URL.revokeObjectURL = (address) => {
  temporaryAddresses.delete(address);
  revokeAddress(address);
};

const useShown = create<{ uri: string | null }>()(() => ({ uri: null }));

function Screen() {
  const { uri } = useShown();
  return uri && <Image uri={uri} style={{ width: 100, height: 100 }} />;
}

AppRegistry.registerComponent('Screen', () => Screen);
AppRegistry.runApplication('Screen', { rootTag: document.body.appendChild(document.createElement('div')) });

/** One after another in the same view, which ends up empty for an empty list. */
async function showImages(names: string[]): Promise<void> {
  const bytes = Uint8Array.from(atob(ONE_PIXEL), (char) => char.charCodeAt(0));
  const uris = names.map((name) => files.documents + name);
  for (const uri of uris) await files.writeBytes(uri, bytes);
  useShown.setState({ uri: null });
  for (const uri of uris) {
    useShown.setState({ uri });
    await new Promise(requestAnimationFrame);
  }
}

/** What the tests reach inside the page. */
const platform = {
  phoneCrypto,
  openDatabase,
  untilAlone,
  openReplica,
  files,
  keyValueStore,
  secureStorage,
  editImage,
  geolocation,
  runContract: (name: string) => contracts[name]?.(),
  dumpBrowserStores,
  showImages,
  temporaryAddresses,
};

type Platform = typeof platform;
declare global {
  var platform: Platform;
}

globalThis.platform = platform;
