import { tunggu } from '@/shared/util/tunggu';
import { advance, stopClock } from '@/testing/clock';

import { buatGiliranKamera } from './giliran-kamera';

test.each([
  ['waits for a running frame', 300, 300],
  ['waits a second at most', 5000, 1000],
])('a photo %s, and no frame starts after it', async (_, lamaBingkai, ditunggu) => {
  stopClock(0);
  const giliran = buatGiliranKamera();
  const bingkai = jest.fn(() => tunggu(lamaBingkai));
  giliran.untukBingkai(bingkai);
  giliran.untukBingkai(bingkai);

  const bebas = giliran.klaim().then(Date.now);
  await advance(6000);
  giliran.untukBingkai(bingkai);

  expect(await bebas).toBe(ditunggu);
  expect(bingkai).toHaveBeenCalledTimes(1);
});

test('a photo waits until the picture has settled after a change of focus', async () => {
  stopClock(0);
  const giliran = buatGiliranKamera();
  giliran.usik();
  await advance(200);

  const bebas = giliran.klaim().then(Date.now);
  await advance(1000);
  expect(await bebas).toBe(500);
});
