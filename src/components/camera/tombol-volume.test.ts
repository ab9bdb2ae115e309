import { setAppState } from '@/platform/app-state/index.node';
import { speaker } from '@/platform/volume-keys/index.node';
import { HOUR_MS } from '@/shared/util/durasi';
import { advance, stopClock } from '@/testing/clock';

import { dengarTombolVolume } from './tombol-volume';

beforeEach(() => {
  stopClock();
  speaker.volume = 1;
});

test('a key releases the shutter once, also at full volume, and the volume is put back afterwards', async () => {
  const onTekan = jest.fn();
  const berhenti = dengarTombolVolume(onTekan);
  await advance(200);
  expect([onTekan.mock.calls.length, speaker.panel]).toEqual([0, 'hidden']);

  for (const [jeda, jumlah] of [
    [300, 1],
    [100, 1],
    [0, 2],
  ] as const) {
    speaker.pressUp();
    await advance(jeda);
    expect(onTekan).toHaveBeenCalledTimes(jumlah);
  }

  // The clock is set back, and the next photo is taken.
  jest.setSystemTime(Date.now() - HOUR_MS);
  await advance(400);
  speaker.pressUp();
  expect(onTekan).toHaveBeenCalledTimes(3);

  berhenti();
  expect(speaker).toMatchObject({ volume: 1, panel: 'shown', listeners: new Set() });
});

test('the first press, at which a phone only shows its volume panel, releases the shutter when the key is let go', async () => {
  const onTekan = jest.fn();
  const berhenti = dengarTombolVolume(onTekan);
  await advance(200);
  speaker.letGo();
  expect(onTekan).toHaveBeenCalledTimes(1);

  await advance(1000);
  speaker.pressUp();
  await advance(150);
  speaker.letGo();
  expect(onTekan).toHaveBeenCalledTimes(2);
  berhenti();
});

test('a camera that closes at once leaves the volume alone', async () => {
  dengarTombolVolume(() => {})();
  await advance(1000);
  expect(speaker).toMatchObject({ volume: 1, panel: 'shown' });
});

test('behind another app the volume is as the user has set it, also for an app that Android ends there', async () => {
  const onTekan = jest.fn();
  const berhenti = dengarTombolVolume(onTekan);
  await advance(200);
  setAppState('background');
  expect(speaker).toMatchObject({ volume: 1, panel: 'shown' });

  speaker.volume = 0.2;
  setAppState('active');
  await advance(200);
  speaker.pressUp();
  expect(onTekan).toHaveBeenCalledTimes(1);
  berhenti();
  expect(speaker).toMatchObject({ volume: 0.2, listeners: new Set() });
});
