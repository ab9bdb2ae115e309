import type { Page } from 'playwright-core';

const STEP = 10;

interface Point {
  x: number;
  y: number;
}

/** Moves a finger over the screen with real touches. `along` gives the point at a distance from the start. */
async function move(page: Page, distance: number, along: (moved: number) => Point, restMs = 0): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Point[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', [along(0)]);
  for (let moved = STEP; moved <= Math.abs(distance); moved += STEP) {
    await touch('touchMove', [along(Math.sign(distance) * moved)]);
  }
  if (restMs > 0) await page.waitForTimeout(restMs);
  await touch('touchEnd', []);
  await finger.detach();
}

/** Down for a positive distance, up for a negative one. */
export function drag(page: Page, { x = 206, y }: { x?: number; y: number }, distance: number): Promise<void> {
  return move(page, distance, (moved) => ({ x, y: y + moved }));
}

/**
 * To the right for a positive distance, to the left for a negative one. The finger rests before it is lifted: after a
 * fling, Chromium takes the next tap for the one that stops it.
 */
export function swipe(page: Page, { x, y }: Point, distance: number): Promise<void> {
  return move(page, distance, (moved) => ({ x: x + moved, y }), 200);
}
