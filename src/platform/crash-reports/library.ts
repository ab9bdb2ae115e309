import * as Sentry from '@sentry/react-native';

import { optionsFor } from './options';
import type { CrashReports, CrashReportSettings } from './types';

export function start(settings: CrashReportSettings): CrashReports {
  Sentry.init({ ...optionsFor(settings), enableAutoSessionTracking: false });
  return Sentry;
}
