import type { Page } from 'playwright-core';

const STEP = 10;

/** Moves a finger over the screen with real touches: down for a positive distance, up for a negative one. */
export async function drag(page: Page, { x = 206, y }: { x?: number; y: number }, distance: number): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', [{ x, y }]);
  for (let moved = STEP; moved <= Math.abs(distance); moved += STEP) {
    await touch('touchMove', [{ x, y: y + Math.sign(distance) * moved }]);
  }
  await touch('touchEnd', []);
  await finger.detach();
}
