import { files } from '../files/index.node';
import type * as Phone from './index';
import { phone } from './test-library';

jest.mock('expo-image-manipulator', () => jest.requireActual<object>('./test-library'));
const { editImage, editedFolder } = jest.requireActual<typeof Phone>('./index.ts');

const foto = `${files.cache}foto.jpg`;

test('a large photo is shrunk before it is cropped', async () => {
  const crop = { originX: 500, originY: 0, width: 3000, height: 2250 };
  await editImage(foto, () => ({ crop, resize: [{ width: 1600, height: 1200 }], rotate: 90 }), 0.95);
  expect(phone.steps).toEqual(['resize 2133 1200', 'crop 1600 1200 266 0', 'rotate 90']);
});

test('a photo that is in use outlasts the cache, which Android empties each minute while there is little room', async () => {
  const { uri } = await editImage(foto, () => ({}), 0.95);
  await files.remove(files.cache);
  expect(await files.info(uri)).not.toBeNull();
  await files.remove(uri);
});

test('a copy that the full phone cut off is refused and removed', async () => {
  phone.isFull = true;
  await expect(editImage(foto, () => ({}), 0.95)).rejects.toThrow('not stored whole');
  expect([await files.list(editedFolder), await files.list(`${files.cache}ImageManipulator/`)]).toEqual([[], []]);
  phone.isFull = false;
});

test('one photo is in memory at a time, and none afterwards, whatever failed', async () => {
  const held: number[] = [];
  const look = () => {
    held.push(phone.held);
    return {};
  };
  const refuse = () => {
    throw new Error('no plan');
  };
  const edits = [editImage(`${files.cache}rusak.jpg`, look, 1), editImage(foto, refuse, 1), editImage(foto, look, 1)];
  const ends = await Promise.allSettled([...edits, editImage(foto, look, 1)]);
  expect(ends.map(({ status }) => status)).toEqual(['rejected', 'rejected', 'fulfilled', 'fulfilled']);
  expect([held, phone.held]).toEqual([[1, 1], 0]);
});
