import type { CDPSession, Page } from 'playwright-core';

import { journey } from './support/journey';

/** Milliseconds. From here on a browser calls a task long, and a finger feels it. */
const LONG = 50;

async function drag(finger: CDPSession, y: number, distance: number): Promise<void> {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', [{ x: 206, y }]);
  for (let moved = 10; moved <= distance; moved += 10) await touch('touchMove', [{ x: 206, y: y + moved }]);
  await touch('touchEnd', []);
}

function longestTask(page: Page, since: number): Promise<number> {
  return page.evaluate(
    (from) =>
      new Promise((resolve) => {
        new PerformanceObserver((list) => {
          const later = list.getEntries().filter(({ startTime }) => startTime >= from);
          resolve(Math.max(0, ...later.map(({ duration }) => duration)));
        }).observe({ type: 'longtask', buffered: true });
        setTimeout(resolve, 200, 0);
      }),
    since,
  );
}

journey('a sheet opens, follows the finger and closes without a stutter', async ({ context, page }) => {
  const finger = await context.newCDPSession(page);
  const title = page.getByRole('heading', { name: 'Lupa Password' });
  const sheet = page.getByRole('dialog').locator('[tabindex="-1"]').first();

  const longest: number[] = [];
  // Other programs can hold up the browser once, but hardly every time.
  for (let round = 0; round < 4; round++) {
    const since = await page.evaluate(() => performance.now());
    await page.getByRole('button', { name: 'Lupa password?' }).tap();
    await title.waitFor();
    await page.waitForTimeout(600);
    const grabber = (await sheet.boundingBox())!.y + 10;

    await drag(finger, grabber, 70);
    await page.waitForTimeout(600);
    expect(await title.isVisible()).toBe(true);

    await drag(finger, grabber, 300);
    await title.waitFor({ state: 'detached' });
    longest.push(await longestTask(page, since));
  }
  expect(Math.min(...longest)).toBeLessThan(LONG);
});
