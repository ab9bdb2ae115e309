import type { UntilAlone } from './types';

/** The browser gives the lock to one page after the other, and takes it back when a page is gone, however it went. */
export const untilAlone: UntilAlone = () =>
  new Promise((resolve) => {
    // Without HTTPS there are no locks; there the database can't be opened either, and says so.
    if (!('locks' in navigator)) return resolve();
    void navigator.locks.request('app', () => {
      resolve();
      return new Promise(() => {});
    });
  });
