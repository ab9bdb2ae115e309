import { launchImageLibraryAsync } from 'expo-image-picker';

import { files } from '../files/index.node';
import type * as Phone from './index';

jest.mock('expo-image-picker', () => ({ launchImageLibraryAsync: jest.fn() }));
const { pickImages } = jest.requireActual<typeof Phone>('./index.ts');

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
