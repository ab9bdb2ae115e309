import { scrubBreadcrumb, scrubEvent } from './scrub';
import type { CrashReportSettings } from './types';

/** They note by themselves what was requested, written to the console, tapped and visited. */
const NOSY = ['Breadcrumbs', 'HttpContext', 'BrowserSession', 'BrowserApiErrors'];

/** The library's options, the same everywhere: no secret leaves the phone, and no network is used without a failure. */
export const optionsFor = (settings: CrashReportSettings) => ({
  ...settings,
  sendDefaultPii: false,
  sendClientReports: false,
  integrations: <Integration extends { name: string }>(standard: Integration[]) =>
    standard.filter(({ name }) => !NOSY.includes(name)),
  beforeBreadcrumb: scrubBreadcrumb,
  beforeSend: scrubEvent,
});
