import type { Appearance, ColorScheme } from './types';

const listeners = new Set<() => void>();
let own: ColorScheme = 'light';
let override: 'dark' | 'unspecified' = 'unspecified';
let reported: ColorScheme = own;

function report(): void {
  const next = override === 'dark' ? 'dark' : own;
  if (next === reported) return;
  reported = next;
  for (const listener of listeners) listener();
}

export const appearance: Appearance = {
  scheme: () => reported,
  subscribe(listener) {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
  setOverride(scheme) {
    phone.overrides.push(scheme);
    override = scheme;
    setTimeout(report, phone.delayMs);
  },
};

/** The phone in somebody's hand: its own scheme, what the app asked of it, and how long it takes to answer. */
export const phone = {
  overrides: [] as ('dark' | 'unspecified')[],
  delayMs: 0,
  setScheme(scheme: ColorScheme): void {
    own = scheme;
    report();
  },
};
