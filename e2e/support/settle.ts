import type { Page, Request } from 'playwright-core';

import { dalamBatas } from '../../src/shared/util/batas-waktu';
import { PATIENCE_MS } from './time-limit';

/** The page counts as still when nothing has happened for this long. */
const QUIET_MS = 400;

/** Fades and slides are over by then. What still moves, such as a pulsing dot, never ends. */
const MOTION_MS = 1200;

/** The sync's request stays open as long as the app runs. */
const ENDLESS = /\/sync\/stream/;

/** Runs in the page. Tells whether it was quiet, and shows neither a spinner nor a picture that is still loading. */
function watchOnce({ quietMs, withMotion }: { quietMs: number; withMotion: boolean }): Promise<boolean> {
  return new Promise((resolve) => {
    let changed = false;
    const observer = new MutationObserver(() => (changed = true));
    observer.observe(document, { subtree: true, childList: true, attributes: withMotion });
    setTimeout(() => {
      observer.disconnect();
      const spinners = document.querySelectorAll('[aria-busy=true], [role=progressbar]:not([aria-valuenow])');
      const loading =
        [...spinners].some((spinner) => spinner.checkVisibility({ visibilityProperty: true })) ||
        [...document.images].some((image) => !image.complete && image.loading !== 'lazy');
      resolve(!changed && !loading && document.body.innerText.trim() !== '');
    }, quietMs);
  });
}

/**
 * Follows a page's requests from now on. The returned function waits until the page has loaded and drawn what it is
 * going to, and answers false if it is still busy when the patience is at its end.
 */
export function watchPage(page: Page): (patienceMs?: number) => Promise<boolean> {
  const open = new Set<Request>();
  let started = 0;
  page.on('request', (request) => {
    // Requests of the previous document don't always report their end.
    if (request.isNavigationRequest()) open.clear();
    if (ENDLESS.test(request.url())) return;
    open.add(request);
    started++;
  });
  page.on('requestfinished', (request) => open.delete(request));
  page.on('requestfailed', (request) => open.delete(request));

  return async (patienceMs = PATIENCE_MS) => {
    const since = Date.now();
    while (Date.now() - since < patienceMs) {
      const [wasIdle, before] = [open.size === 0, started];
      const withMotion = Date.now() - since < MOTION_MS;
      // A page whose own thread is held up never answers.
      const still = await dalamBatas(page.evaluate(watchOnce, { quietMs: QUIET_MS, withMotion }), patienceMs);
      if (still && wasIdle && started === before) return true;
    }
    return false;
  };
}
