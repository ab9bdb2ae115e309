import { requireOptionalNativeModule } from 'expo';
import type { PermissionResponse } from 'expo-media-library/legacy';
import { Platform } from 'react-native';

import type { LibraryAccess, LibraryPermission, PhotoLibrary } from './types';

/** From Android 13 on, an app may add photos without asking. The library would ask for the photos' places instead. */
const isFree = (access: LibraryAccess) => access === 'write' && Number(Platform.Version) >= 33;
const FREE: LibraryPermission = { granted: true, limited: false, canAskAgain: true };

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
  async getPermission(access) {
    if (isFree(access)) return FREE;
    const known = await (await library()).getPermissionsAsync(access === 'write', ['photo']);
    // The library takes a dialog that was closed by a tap beside it for a refusal for good. Only another question tells.
    return { ...permissionOf(known), canAskAgain: true };
  },
  async requestPermission(access) {
    if (isFree(access)) return FREE;
    return permissionOf(await (await library()).requestPermissionsAsync(access === 'write', ['photo']));
  },
  async findAlbum(name) {
    // Against its type, the library answers null for an album that doesn't exist.
    const album: { id: string } | null = await (await library()).getAlbumAsync(name);
    return album?.id ?? null;
  },
  createAlbum: async (name, file) => (await (await library()).createAlbumAsync(name, undefined, false, file)).id,
  add: async (file, albumId) => void (await (await library()).createAssetAsync(file, albumId)),
};
