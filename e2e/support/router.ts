import type { Page } from 'playwright-core';

/**
 * Runs in the page, where the router takes it for a step to an address that it doesn't know, and builds its screens. To
 * the address that it shows already it would give the same screens again, as they were left.
 */
function leadRouterTo(wanted: string): void {
  const isShown = location.pathname + location.search === wanted;
  const address = isShown ? `${wanted}${wanted.includes('?') ? '&' : '?'}lagi=1` : wanted;
  (document.activeElement as HTMLElement | null)?.blur();
  history.pushState({ id: crypto.randomUUID() }, '', address);
  dispatchEvent(new PopStateEvent('popstate', { state: history.state }));
}

/**
 * Goes to an address within the running app, as a link does. Starting the app there takes many times as long: that is for
 * journeys in which it was closed.
 */
export const leadTo = (page: Page, address: string) => page.evaluate(leadRouterTo, address);
