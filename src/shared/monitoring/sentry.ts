import { env } from '@/config/env';
import { startCrashReports, watchUncaught } from '@/platform/crash-reports';
import type { Breadcrumb, CrashReports, ReportDetails, Tags } from '@/platform/crash-reports/types';

import { addLogSink, failureText, type LogEntry } from './log';

/** The library is large, and the first screen comes first. */
const START_DELAY_MS = 5000;
const FLUSH_MS = 2000;
const MOST_WAITING = 100;

type Report = (client: CrashReports) => void;

let client: CrashReports | null = null;
let starting: Promise<void> | null = null;
/** Reports made before the library was loaded. When it is full, the oldest are dropped. */
let waiting: Report[] = [];
let scope: Report = () => {};

/** Sends a report. It never fails, because its caller is usually handling a failure already. */
function send(report: Report): void {
  try {
    if (client) report(client);
    else if (env.sentryDsn) waiting = [...waiting, report].slice(-MOST_WAITING);
  } catch {
    // A failure of the crash reporter can't be reported anywhere.
  }
}

export function addBreadcrumb(breadcrumb: Omit<Breadcrumb, 'timestamp'>): void {
  const timestamp = Date.now() / 1000;
  send((reports) => reports.addBreadcrumb({ ...breadcrumb, timestamp }));
}

export function captureException(failure: unknown, details: ReportDetails = {}): void {
  send((reports) => {
    // Anything but an Error is replaced, because the library would report all its content.
    const error = failure instanceof Error ? failure : new Error(failureText(failure));
    reports.captureException(error, details);
  });
}

/** Sets the user and tags of all further reports. */
export function setScope(user: { id: string } | null, tags: Tags): void {
  scope = (reports) => {
    reports.setUser(user);
    reports.setTags(tags);
  };
  if (client) send(scope);
}

/** A day without a signal is no fault of the app, and its failures would bury those that are. */
function isWithoutNetwork(caught: unknown): boolean {
  // Known by its name, because the HTTP client logs and therefore can't be imported here.
  return caught instanceof Error && caught.name === 'HttpError' && 'status' in caught && caught.status === undefined;
}

function reportLogEntry({ level, message, context = {} }: LogEntry, caught: unknown): void {
  if (level !== 'warn' && level !== 'error') return;
  const severity = level === 'warn' ? 'warning' : 'error';
  addBreadcrumb({ category: 'log', type: 'default', level: severity, message, data: context });
  if (level === 'error' && !isWithoutNetwork(caught)) captureException(caught, { extra: { ...context, log: message } });
}

async function load(dsn: string): Promise<void> {
  client = await startCrashReports({ dsn, environment: env.appEnv });
  [scope, ...waiting].forEach(send);
  waiting = [];
}

/** Reports errors and crashes from now on, if the build says where to. Returns at once and never fails. */
export function initSentry(): void {
  const { sentryDsn } = env;
  if (!sentryDsn) return;
  const start = () => {
    starting ??= load(sentryDsn).then(stopWatching, () => {
      // Without a network a browser may not get the library; the next uncaught failure tries again.
      starting = null;
    });
    return starting;
  };
  const stopWatching = watchUncaught(async (failure) => {
    captureException(failure);
    await start();
    await client?.flush(FLUSH_MS);
  });
  addLogSink(reportLogEntry);
  setTimeout(() => void start(), START_DELAY_MS);
}
