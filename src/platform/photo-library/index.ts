import { requireOptionalNativeModule } from 'expo';
import type { PermissionResponse } from 'expo-media-library/legacy';

import type { LibraryPermission, PhotoLibrary } from './types';

const isAvailable = () => requireOptionalNativeModule('ExpoMediaLibrary') !== null;

/** Only the older entry has working album functions. Without its native part it throws while it loads. */
async function library() {
  if (!isAvailable()) throw new Error('The photo library is not part of this build.');
  return import('expo-media-library/legacy');
}

function permissionOf({ granted, canAskAgain, accessPrivileges }: PermissionResponse): LibraryPermission {
  return { granted, canAskAgain, limited: accessPrivileges === 'limited' };
}

export const photoLibrary: PhotoLibrary = {
  isSupported: true,
  isAvailable,
  getPermission: async (access) =>
    permissionOf(await (await library()).getPermissionsAsync(access === 'write', ['photo'])),
  requestPermission: async (access) =>
    permissionOf(await (await library()).requestPermissionsAsync(access === 'write', ['photo'])),
  async findAlbum(name) {
    // Against its type, the library answers null for an album that doesn't exist.
    const album: { id: string } | null = await (await library()).getAlbumAsync(name);
    return album?.id ?? null;
  },
  createAlbum: async (name, file) => (await (await library()).createAlbumAsync(name, undefined, false, file)).id,
  add: async (file, albumId) => void (await (await library()).createAssetAsync(file, albumId)),
};
