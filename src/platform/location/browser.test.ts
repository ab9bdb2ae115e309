import { advance, stopClock } from '@/testing/clock';

import type * as Browser from './index.web';

const { geolocation } = jest.requireActual<typeof Browser>('./index.web.ts');

test('the last position holds for who stands still, but not the one of hours ago while the first is looked for', async () => {
  stopClock();
  const at = (latitude: number) => ({ coords: { latitude, longitude: 115.2, accuracy: 6 }, timestamp: Date.now() });
  let cached = at(-1);
  const waiting = new Set<(position: object) => void>();
  const browser = {
    watchPosition: (found: () => void) => void waiting.add(found),
    getCurrentPosition: (found: (position: object) => void, _: unknown, { maximumAge }: PositionOptions) =>
      maximumAge === Infinity ? found(cached) : waiting.add(found),
  };
  Object.assign(globalThis, { navigator: { geolocation: browser } });

  await geolocation.watch({ accuracy: 'high', intervalMs: 5000, distanceMeters: 3 }, () => {});
  const first = geolocation.current('high');
  await advance(5000);
  cached = at(-8);
  for (const found of waiting) found(cached);
  expect(await first).toMatchObject({ latitude: -8 });

  const unmoved = geolocation.current('high');
  await advance(2000);
  expect(await unmoved).toMatchObject({ latitude: -8 });
});

test.each([
  ['refuses', 'denied'],
  ['allows', 'granted'],
])('who %s the position is waited for, also where the browser never tells what was answered', async (_, answer) => {
  const getCurrentPosition = (
    found: (position: object) => void,
    failed: (reason: object) => void,
    { timeout }: PositionOptions,
  ) => {
    // Safari doesn't ask when it may take no time. In Chromium the time goes on while the user thinks.
    if (timeout! < 5000) failed({ code: 3, TIMEOUT: 3 });
    else if (answer === 'denied') failed({ code: 1, TIMEOUT: 3 });
    else found({ coords: {}, timestamp: 0 });
  };
  const query = () => Promise.resolve({ state: 'prompt' });
  Object.assign(globalThis, { navigator: { geolocation: { getCurrentPosition }, permissions: { query } } });
  expect(await geolocation.askPermission()).toBe(answer);
});
