import type { Appearance } from './types';

const dark = window.matchMedia('(prefers-color-scheme: dark)');

export const appearance: Appearance = {
  scheme: () => (dark.matches ? 'dark' : 'light'),
  subscribe(listener) {
    dark.addEventListener('change', listener);
    return () => dark.removeEventListener('change', listener);
  },
  /** The browser's own parts are scroll bars and form controls. What `scheme` reports stays the phone's. */
  setOverride(scheme) {
    document.documentElement.style.colorScheme = scheme === 'dark' ? 'dark' : '';
  },
};
