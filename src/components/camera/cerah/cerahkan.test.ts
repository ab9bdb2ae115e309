import { draw } from '@/platform/drawing';
import { files } from '@/platform/files';
import { nearColor, plainPhoto } from '@/testing/pictures';

import { cerahkanFotoGelap } from './cerahkan';
import { hitungKurvaCerah } from './kurva';

test.each([
  ['a dark photo', { 10: 30, 25: 30, 60: 30, 153: 9, 200: 1 }, { gain: 1.35, gamma: 0.78 }],
  ['a dim one', { 90: 50, 110: 49, 127: 1 }, { gain: 1.35, gamma: 1 }],
  ['a backlit one', { 20: 60, 128: 30, 245: 10 }, { gain: 1, gamma: 0.78 }],
  ['one that is half way to dark', { 46: 60, 240: 2, 128: 38 }, { gain: 1.01, gamma: 0.89 }],
  ['a good one', { 40: 20, 120: 60, 230: 20 }, null],
  ['a black one', { 0: 100 }, null],
  ['one without pixels', {}, null],
])('the curve for %s', (_, lumas, kurva) => {
  const hasil = hitungKurvaCerah(Object.assign(new Uint32Array(256), lumas));
  expect(hasil).toEqual(kurva && { gain: expect.closeTo(kurva.gain), gamma: expect.closeTo(kurva.gamma) });
});

const UKURAN = { width: 120, height: 160 };

test('a dark photo gets a brighter copy of its own size and hue', async () => {
  const salinan = await cerahkanFotoGelap(await plainPhoto('gelap.jpg', UKURAN, '#281408'));

  await draw(async (studio) => {
    const foto = await studio.open(salinan);
    expect(foto).toEqual(UKURAN);
    expect([...studio.pixels(foto, { width: 1, height: 1 })]).toEqual([...nearColor('#542A11'), 255]);
  });
});

test('a bright photo, and one that cannot be read, stay as they are', async () => {
  for (const uri of [await plainPhoto('terang.jpg', UKURAN, '#D0D8E0'), `${files.cache}hilang.jpg`]) {
    expect(await cerahkanFotoGelap(uri)).toBe(uri);
  }
});
