import type * as Phone from './index';
import { files as disk } from './index.node';
import { phone } from './test-library';

jest.mock('expo-file-system', () => jest.requireActual<object>('./test-library'));
jest.mock('expo-file-system/legacy', () => jest.requireActual<object>('./test-library'));
const { files } = jest.requireActual<typeof Phone>('./index.ts');

test('on a full phone a photo is refused rather than cut off, and the one before it stays', async () => {
  const uri = `${files.documents}foto.jpg`;
  await files.writeBytes(uri, Uint8Array.of(1, 2, 3));
  phone.room = 2;
  await expect(files.writeBytes(uri, Uint8Array.of(4, 5, 6, 7))).rejects.toThrow('no space left');
  expect([...(await disk.readBytes(uri))]).toEqual([1, 2, 3]);
  expect(await files.freeSpace()).toBe(2);
});
