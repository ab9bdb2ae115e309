import { launchCameraAsync, launchImageLibraryAsync, requestCameraPermissionsAsync } from 'expo-image-picker';
import { PermissionsAndroid } from 'react-native';

import { files } from '../files';
import { editedFolder, keepFromCache } from '../image-editor/folder';
import type { AskCameraPermission, PickImages, PickSquareImage } from './types';

/**
 * Some file managers offer everything, and the library copies only pictures. It gives any other file by the other app's address,
 * and an empty one stands in for it, which nobody can decode either.
 */
async function ownCopy(uri: string, index: number): Promise<string> {
  if (uri.startsWith('file:')) return keepFromCache(uri);
  const empty = `${editedFolder}no-picture-${index}`;
  await files.writeText(empty, '');
  return empty;
}

export const pickImages: PickImages = async (limit) => {
  // Android removes the position from a photo unless this is granted, and its newer picker removes it in any case. After
  // a refusal the pick goes on, and the position can still be read from the photo's stamp.
  await PermissionsAndroid.request('android.permission.ACCESS_MEDIA_LOCATION').catch(() => {});
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ['images'],
    quality: 1,
    exif: true,
    legacy: true,
    allowsMultipleSelection: limit > 1,
    selectionLimit: limit,
  });
  return Promise.all(
    (assets ?? []).slice(0, limit).map(async ({ uri, width, height, fileName, exif }, index) => ({
      uri: await ownCopy(uri, index),
      width,
      height,
      fileName: fileName ?? null,
      exif: exif ?? null,
    })),
  );
};

export const pickSquareImage: PickSquareImage = async (source) => {
  const launch = source === 'camera' ? launchCameraAsync : launchImageLibraryAsync;
  const { assets } = await launch({ mediaTypes: ['images'], allowsEditing: true, aspect: [1, 1], quality: 0.8 });
  return assets?.[0]?.uri ?? null;
};

export const askCameraPermission: AskCameraPermission = async () => (await requestCameraPermissionsAsync()).granted;
