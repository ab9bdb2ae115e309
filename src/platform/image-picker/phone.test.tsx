import { Image, type ImageRef } from 'expo-image';
import { launchImageLibraryAsync } from 'expo-image-picker';
import { DeviceEventEmitter } from 'react-native';

import { files } from '../files/index.node';
import { phone } from '../image-editor/test-library';
import type * as Phone from './index';

jest.mock('expo-image-picker', () => ({ launchImageLibraryAsync: jest.fn() }));
jest.mock('expo-image', () => ({ Image: { loadAsync: jest.fn() } }));
jest.mock('expo-image-manipulator', () => jest.requireActual<object>('../image-editor/test-library'));
const { pickImages, pickSquareImage } = jest.requireActual<typeof Phone>('./index.ts');

test('a file that is no picture, which some file managers offer too, takes no other pick along', async () => {
  const photo = { uri: `${files.cache}ImagePicker/a.jpeg`, width: 4000, height: 3000, fileName: 'a.jpg' };
  await files.writeBytes(photo.uri, Uint8Array.of(1));
  // The library copies only pictures.
  const letter = { uri: 'content://com.android.providers.downloads.documents/document/msf%3A56', width: 0, height: 0 };
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets: [letter, photo] });

  const picked = await pickImages(20);
  expect(picked).toMatchObject([{ width: 0 }, { width: 4000, fileName: 'a.jpg' }]);
  expect(await Promise.all(picked.map(async ({ uri }) => (await files.info(uri))?.size))).toEqual([0, 1]);
});

describe('a picture that is too large for a cheap phone', () => {
  const pick = async (name: string, [width, height]: readonly [number, number]) => {
    const photo = { uri: `${files.cache}ImagePicker/${name}`, width, height, exif: { GPSLatitude: 1 } };
    await files.writeBytes(photo.uri, Uint8Array.of(1));
    jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets: [photo] });
    jest.mocked(Image.loadAsync).mockResolvedValue({ release: () => {} } as ImageRef);
    const [picked] = await pickImages(1);
    expect([await files.info(photo.uri), phone.held]).toEqual([null, 0]);
    return picked!;
  };

  test.each([
    ['its whole would end the app', 'a.jpeg', [9000, 12_000], { maxWidth: 2250, maxHeight: 3000 }],
    ['its longer side is too much for the graphics chip', 'a.jpeg', [4160, 3120], { maxWidth: 2080, maxHeight: 1560 }],
    ['it may have transparent parts, which stay', 'a.png', [8000, 6000], { maxWidth: 4000, maxHeight: 3000 }],
  ] as const)('is read only in part: %s', async (_, name, size, part) => {
    const { uri, ...picked } = await pick(name, size);
    expect(Image.loadAsync).toHaveBeenLastCalledWith(expect.stringContaining(name), part);
    expect(picked).toMatchObject({ width: 4000, height: 2250, exif: { GPSLatitude: 1 } });
    expect([uri.split('.').at(-1), (await files.info(uri))?.size]).toEqual([name.replace('a.', ''), 2]);
  });

  test('stays as it is on a full phone, which stores only half of the smaller copy', async () => {
    phone.isFull = true;
    expect(await pick('a.jpeg', [9000, 12_000])).toMatchObject({ width: 9000, height: 12_000 });
    phone.isFull = false;
  });
});

test("a profile photo that can't be cut is a failure, not a choice that was cancelled", async () => {
  const cancelled = { canceled: true, assets: null } as const;
  jest.mocked(launchImageLibraryAsync).mockImplementationOnce(() => {
    DeviceEventEmitter.emit('photoNotCut');
    return Promise.resolve(cancelled);
  });
  await expect(pickSquareImage('gallery')).rejects.toThrow('tidak bisa dipotong');

  jest.mocked(launchImageLibraryAsync).mockResolvedValueOnce(cancelled);
  expect(await pickSquareImage('gallery')).toBeNull();
});
