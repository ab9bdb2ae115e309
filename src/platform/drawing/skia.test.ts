import { plainPhoto } from '@/testing/pictures';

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
