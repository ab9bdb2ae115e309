import { Image } from 'expo-image';
import { ImageManipulator } from 'expo-image-manipulator';
import {
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  type ImagePickerAsset,
} from 'expo-image-picker';
import { DeviceEventEmitter, PermissionsAndroid } from 'react-native';

import { files } from '../files';
import { editedFolder, keepFromCache } from '../image-editor/folder';
import { save } from '../image-editor/save';
import type { EditedImage } from '../image-editor/types';
import { createQueue } from '../queue';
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

/** Twelve megapixels take 50 MB of memory, and as much again while the picture is turned. */
const MAX_PIXELS = 17_000_000;
/**
 * The library puts a photo that needs no turning into the memory of the graphics chip. On cheap phones a longer side doesn't fit there,
 * and the photo would count as broken.
 */
const MAX_SIDE = 4096;

const inTurn = createQueue();

/**
 * Makes a copy of a very large picture in half its size, a quarter and so on, which Android reads without the rest. The whole of 50
 * megapixels fills 200 MB, and a small phone ends the app. Returns null for a picture that is small enough.
 */
async function smallerCopy({ uri, width, height }: ImagePickerAsset): Promise<EditedImage | null> {
  let [maxWidth, maxHeight] = [width, height];
  while (maxWidth * maxHeight > MAX_PIXELS || Math.max(maxWidth, maxHeight) > MAX_SIDE) {
    [maxWidth, maxHeight] = [maxWidth >> 1, maxHeight >> 1];
  }
  if (maxWidth === width) return null;
  const picture = await Image.loadAsync(uri, { maxWidth, maxHeight });
  const editor = ImageManipulator.manipulate(picture);
  try {
    // Other kinds than JPEG may have transparent parts, which a JPEG would turn black.
    const copy = await save(editor, uri.endsWith('.jpeg') ? 0.95 : 'png');
    await files.remove(uri);
    return copy;
  } finally {
    editor.release();
    picture.release();
  }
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
    (assets ?? []).slice(0, limit).map(async (asset, index) => {
      // What can't be read, or stored on a full phone, stays as it is.
      const smaller = await inTurn(() => smallerCopy(asset)).catch(() => null);
      const { uri, width, height } = smaller ?? { ...asset, uri: await ownCopy(asset.uri, index) };
      return { uri, width, height, fileName: asset.fileName ?? null, exif: asset.exif ?? null };
    }),
  );
};

export const pickSquareImage: PickSquareImage = async (source) => {
  const launch = source === 'camera' ? launchCameraAsync : launchImageLibraryAsync;
  let isCut = true;
  // From `native/AppActivity.kt`. The library itself says that the user has cancelled.
  const subscription = DeviceEventEmitter.addListener('photoNotCut', () => (isCut = false));
  try {
    const { assets } = await launch({ mediaTypes: ['images'], allowsEditing: true, aspect: [1, 1], quality: 0.8 });
    if (!isCut) throw new Error('Foto ini tidak bisa dipotong.');
    return assets?.[0]?.uri ?? null;
  } finally {
    subscription.remove();
  }
};

export const askCameraPermission: AskCameraPermission = async () => (await requestCameraPermissionsAsync()).granted;
