import { files } from '../files/index.node';
import { createFaults } from '../test-faults';
import type { LibraryAccess, LibraryPermission, PhotoLibrary } from './types';

/** Matched against "getPermission", "requestPermission", "findAlbum", "createAlbum" and "add". */
export const photoLibraryFaults = createFaults();

/** "ask" is not granted yet, and is when asked for. "refuse" can be asked for in vain, "blocked" not even that. */
export type TestPermission = 'granted' | 'limited' | 'ask' | 'refuse' | 'blocked';

const fresh = () => ({
  available: true,
  permissions: { full: 'granted', write: 'granted' } as Record<LibraryAccess, TestPermission>,
  asked: [] as LibraryAccess[],
  photos: [] as { name: string; album: string | null; bytes: Uint8Array }[],
});

/** What a test sets and looks at. An album's id is its name. */
export const testLibrary = fresh();

export function resetPhotoLibrary(): void {
  Object.assign(testLibrary, fresh());
  photoLibraryFaults.clear();
}

function permissionOf(access: LibraryAccess): LibraryPermission {
  const state = testLibrary.permissions[access];
  return {
    granted: state === 'granted' || state === 'limited',
    limited: state === 'limited',
    canAskAgain: state !== 'blocked',
  };
}

async function store(file: string, album: string | null): Promise<void> {
  testLibrary.photos.push({ name: file.slice(file.lastIndexOf('/') + 1), album, bytes: await files.readBytes(file) });
}

export const photoLibrary: PhotoLibrary = {
  isSupported: true,
  isAvailable: () => testLibrary.available,
  async getPermission(access) {
    await photoLibraryFaults.check('getPermission');
    return permissionOf(access);
  },
  async requestPermission(access) {
    await photoLibraryFaults.check('requestPermission');
    testLibrary.asked.push(access);
    if (testLibrary.permissions[access] === 'ask') testLibrary.permissions[access] = 'granted';
    return permissionOf(access);
  },
  async findAlbum(name) {
    await photoLibraryFaults.check('findAlbum');
    return testLibrary.photos.some(({ album }) => album === name) ? name : null;
  },
  async createAlbum(name, file) {
    await photoLibraryFaults.check('createAlbum');
    await store(file, name);
    return name;
  },
  async add(file, albumId) {
    await photoLibraryFaults.check('add');
    await store(file, albumId ?? null);
  },
};
