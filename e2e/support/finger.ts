import type { Page } from 'playwright-core';

const STEP = 10;
const REST_MS = 200;

interface Point {
  x: number;
  y: number;
}

/**
 * Moves a finger over the screen with real touches. `along` gives the point at a distance from the start. The finger rests
 * before it is lifted: how far it would throw something depends on the machine's load, and after a fling Chromium takes the
 * next tap for the one that stops it.
 */
async function move(page: Page, distance: number, along: (moved: number) => Point): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Point[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', [along(0)]);
  for (let moved = STEP; moved <= Math.abs(distance); moved += STEP) {
    await touch('touchMove', [along(Math.sign(distance) * moved)]);
  }
  await page.waitForTimeout(REST_MS);
  await touch('touchEnd', []);
  await finger.detach();
}

/** Down for a positive distance, up for a negative one. */
export function drag(page: Page, { x = 206, y }: { x?: number; y: number }, distance: number): Promise<void> {
  return move(page, distance, (moved) => ({ x, y: y + moved }));
}

/** To the right for a positive distance, to the left for a negative one. */
export function swipe(page: Page, { x, y }: Point, distance: number): Promise<void> {
  return move(page, distance, (moved) => ({ x: x + moved, y }));
}

/**
 * Runs in every page. On Android a touch belongs to the view that it began on. A browser looks for the target again when
 * it makes the click, so a tap is lost when late content pushes its button away in between. This gives such a click to
 * the element that was touched.
 */
export function keepTapsOnTarget(): void {
  let touched: { element: Element; before: DOMRect } | undefined;

  function remember({ target }: TouchEvent): void {
    touched = target instanceof Element ? { element: target, before: target.getBoundingClientRect() } : undefined;
  }

  function redirect(click: MouseEvent): void {
    if (!touched || !click.isTrusted) return;
    const { element, before } = touched;
    touched = undefined;
    if ((click as PointerEvent).pointerType !== 'touch' || !element.isConnected) return;
    if (click.composedPath().includes(element)) return;
    const now = element.getBoundingClientRect();
    if (now.x === before.x && now.y === before.y) return;
    click.preventDefault();
    click.stopImmediatePropagation();
    element.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
  }

  addEventListener('touchstart', remember, { capture: true, passive: true });
  addEventListener('click', redirect, { capture: true });
}
