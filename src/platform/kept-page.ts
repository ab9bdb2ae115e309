/** Every browser on an iPhone says so too. */
const isSafari = () => navigator.vendor.startsWith('Apple');

/**
 * Safari keeps a page that was left for another one, and with it all that it has locked: the app's next page would wait for that
 * in vain. So there `giveUp` is called as the page is left, and whoever steps back to the page has it loaded anew. Other browsers
 * give up a page with such locks.
 */
export function whenKept(giveUp: () => void): void {
  if (!isSafari()) return;
  let isOver = false;
  window.addEventListener('pagehide', ({ persisted }) => {
    if (!persisted) return;
    giveUp();
    isOver = true;
  });
  // It listens before any form does, which would ask its user whether to stay in a page that can't store anything any more.
  window.addEventListener('beforeunload', (event) => isOver && event.stopImmediatePropagation());
  window.addEventListener('pageshow', () => isOver && location.reload());
}

/** Before version 26, Safari keeps the named locks too: our own, and the one with which the replica's library syncs. */
export function releaseLocksWhenKept(): void {
  if (!isSafari()) return;
  const left = new Promise<void>((resolve) => whenKept(resolve));
  const request = navigator.locks.request.bind(navigator.locks) as (...values: unknown[]) => Promise<never>;
  navigator.locks.request = (...values: unknown[]) => {
    const work = values.pop() as (lock: Lock | null) => unknown;
    return request(...values, (lock: Lock | null) => Promise.race([work(lock), left]));
  };
}
