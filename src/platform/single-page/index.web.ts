import { releaseLocksWhenKept } from '../kept-page';
import type { UntilAlone } from './types';

let alone: Promise<void> | null = null;

/**
 * The browser gives the lock to one page after the other, and takes it back when a page is gone, however it went. A page
 * asks once: a second time it would wait for itself.
 */
export const untilAlone: UntilAlone = () => {
  alone ??= new Promise((resolve) => {
    // Without HTTPS there are no locks, and a browser that may store nothing refuses them. There the database can't be opened
    // either, and says so.
    if (!('locks' in navigator)) return resolve();
    releaseLocksWhenKept();
    const keep = () => new Promise<never>(() => resolve());
    navigator.locks.request('app', keep).catch(() => resolve());
  });
  return alone;
};
