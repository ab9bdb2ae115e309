import type { SkCanvas, SkImage } from '@shopify/react-native-skia';

import { plainPhoto } from '@/testing/pictures';

import { files } from '../files/index.node';
import { loadLibrary } from './index.node';
import { createSkiaDraw } from './skia';

const SIZE = { width: 8, height: 8 };

test('a font that is never read holds up neither the work on a photo nor, for long, a drawing', async () => {
  const uri = await plainPhoto('polos.jpg', SIZE, '#808080');
  const { library } = await loadLibrary();
  const draw = createSkiaDraw(() => Promise.resolve({ library, readFont: () => new Promise(() => {}) }));
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate'] });

  expect(await draw((studio) => studio.open(uri))).toEqual(SIZE);

  const drawing = draw((studio) => studio.render(SIZE, () => {}, 0.9));
  await jest.advanceTimersByTimeAsync(3000);
  expect((await drawing).length).toBeGreaterThan(0);
});

test('a picture that fails only when it is drawn, as on the phone, counts as broken', async () => {
  const uri = await plainPhoto('polos.jpg', SIZE, '#808080');
  const { library } = await loadLibrary();
  const canvas = Object.getPrototypeOf(library.Skia.Surface.Make(1, 1)!.getCanvas()) as SkCanvas;
  const drawing = jest.spyOn(canvas, 'drawImage').mockReturnValue();

  await expect(createSkiaDraw(loadLibrary)((studio) => studio.open(uri))).rejects.toThrow("can't be decoded");
  drawing.mockRestore();
});

test("pixels are read without the graphics chip, which some cheap phones can't start", async () => {
  const uri = await plainPhoto('polos.jpg', SIZE, '#808080');
  const { library } = await loadLibrary();
  const image = library.Skia.Image.MakeImageFromEncoded(library.Skia.Data.fromBytes(await files.readBytes(uri)));
  const byChip = jest.spyOn(Object.getPrototypeOf(image) as SkImage, 'readPixels');
  const draw = createSkiaDraw(loadLibrary);

  const pixel = await draw(async (studio) => studio.pixels(await studio.open(uri), { width: 1, height: 1 }));
  expect([...pixel]).toEqual([128, 128, 128, 255]);
  expect(byChip).not.toHaveBeenCalled();
});
