import { createRequire } from 'node:module';

import type * as Browser from '@sentry/browser';

import { optionsFor } from './options';
import type { OutliveFailures, StartCrashReports, WatchUncaught } from './types';

/** The reports that would have left the phone, as the library writes them. */
export const sentReports: Browser.ErrorEvent[] = [];

export const startCrashReports: StartCrashReports = (settings) => {
  // Loaded only here, because most tests import this file and few need the library.
  const Sentry = createRequire(__filename)('@sentry/browser') as typeof Browser;
  Sentry.init({
    ...optionsFor(settings),
    transport: () => ({
      send([, items]) {
        sentReports.push(...items.map(([, report]) => report as Browser.ErrorEvent));
        return Promise.resolve({});
      },
      flush: () => Promise.resolve(true),
    }),
  });
  return Promise.resolve(Sentry);
};

let tell: Parameters<WatchUncaught>[0] = () => Promise.resolve();

export const watchUncaught: WatchUncaught = (listener) => {
  tell = listener;
  return () => (tell = () => Promise.resolve());
};

/** Reports a failure as uncaught. Resolves when the library has handled it. */
export const throwUncaught = (failure: unknown): Promise<void> => tell(failure);

export const outliveFailures: OutliveFailures = () => {};
