import type { Breadcrumb, ErrorEvent } from '@sentry/react-native';

const CENSORED = '[disensor]';
const NAMES = 'passw|sandi|token|secret|otp|cookie|authorization|api.?key';
/** With a position, a report would tell where its user was. */
const PRIVATE_NAME = new RegExp(`${NAMES}|^(lat|lng|latitude|longitude)$`, 'i');
const QUERY = /(\b\w+:\/\/[^\s"'?#]*)[?#][^\s"']*/g;

const SECRETS: [RegExp, string][] = [
  [QUERY, '$1'],
  [/\b(Bearer|Basic)\s+[^\s"',;]+/gi, CENSORED],
  // `password=...` and `"token": "..."`, also within a quoted text.
  [new RegExp(String.raw`((?:${NAMES})[\w-]*\\?["']?\s*[:=]\s*)(\\?["'].*?["']|[^\s,;&}]+)`, 'gi'), `$1${CENSORED}`],
  // Matches random tokens. It spares the app's ids, which are UUIDs without capitals.
  [/\b(?=[\w-]*[a-z])(?=[\w-]*[A-Z])(?=[\w-]*\d)[\w-]{24,}/g, CENSORED],
  [/\b[\da-f]{32,}\b/gi, CENSORED],
];

export function scrubText(text: string): string {
  return SECRETS.reduce((rest, [pattern, replacement]) => rest.replace(pattern, replacement), text);
}

/** Keeps the plain values of a record whose names suggest neither a secret nor a position. */
function scrubValues<Value>(values: Record<string, Value>): Record<string, Value | string> {
  const kept = Object.entries(values).filter(([name, value]) => !PRIVATE_NAME.test(name) && typeof value !== 'object');
  return Object.fromEntries(kept.map(([name, value]) => [name, typeof value === 'string' ? scrubText(value) : value]));
}

export function scrubBreadcrumb(breadcrumb: Breadcrumb): Breadcrumb {
  const { message = '', data = {} } = breadcrumb;
  return { ...breadcrumb, message: scrubText(message), data: scrubValues(data) };
}

/** Stack traces name places in the code, in files whose names contain hashes; only the page's address is cut there. */
export function scrubEvent(event: ErrorEvent): ErrorEvent {
  for (const exception of event.exception?.values ?? []) {
    exception.value = scrubText(exception.value ?? '');
    for (const frame of exception.stacktrace?.frames ?? []) {
      frame.filename = frame.filename?.replace(QUERY, '$1');
      frame.abs_path = frame.abs_path?.replace(QUERY, '$1');
    }
  }
  delete event.request;
  if (event.message) event.message = scrubText(event.message);
  event.breadcrumbs = event.breadcrumbs?.map(scrubBreadcrumb);
  event.extra = scrubValues(event.extra ?? {});
  return event;
}
