import * as Sentry from '@sentry/browser';

import { deviceFacts } from '../device';
import { optionsFor } from './options';
import type { CrashReports, CrashReportSettings } from './types';

export function start(settings: CrashReportSettings): CrashReports {
  Sentry.init({
    ...optionsFor(settings),
    release: deviceFacts().appVersion ?? undefined,
    // Without a network reports wait in the browser, if need be until the next start.
    transport: (options) => Sentry.makeBrowserOfflineTransport()({ ...options, flushAtStartup: true }),
  });
  return Sentry;
}
