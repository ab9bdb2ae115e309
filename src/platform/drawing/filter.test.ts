import { plainPhoto } from '@/testing/pictures';

import { draw } from '.';
import { files } from '../files';
import { applyFilter } from './filter';
import type { Filter } from './types';

const PIXEL = { width: 1, height: 1 };
const pixelOf = (uri: string) => draw(async (studio) => studio.pixels(await studio.open(uri), PIXEL));

const GREY: Filter = { kind: 'grey', contrast: 2.267 };
const BRIGHTEN: Filter = { kind: 'brighten', gain: 1.35, gamma: 0.78, maxLift: 2 };

test.each([
  ['#402060', GREY, [0, 0, 0]],
  ['#C08040', GREY, [155, 155, 155]],
  ['#402010', BRIGHTEN, [122, 61, 30]],
  ['#040404', BRIGHTEN, [11, 11, 11]],
  ['#F0A020', BRIGHTEN, [255, 221, 44]],
])("the phone's shader and the browser's loop do the same to %s", async (color, filter, expected) => {
  const near = expected.map((value) => expect.closeTo(value, -0.8) as unknown);
  const uri = await plainPhoto('polos.jpg', { width: 8, height: 8 }, color);
  const looped = Uint8ClampedArray.from(await pixelOf(uri));

  applyFilter(looped, filter);
  await files.writeBytes(uri, await draw(async (studio) => studio.filter(await studio.open(uri), filter, 'png')));

  expect([...looped]).toEqual([...near, 255]);
  expect([...(await pixelOf(uri))]).toEqual([...near, 255]);
});
