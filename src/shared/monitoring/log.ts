export type LogLevel = 'debug' | 'info' | 'warn' | 'error';
export type LogContext = Record<string, unknown>;

type Plain = string | number | boolean | null | undefined;
const isPlain = (value: unknown): value is Plain =>
  value === null || ['string', 'number', 'boolean', 'undefined'].includes(typeof value);

export interface LogEntry {
  level: LogLevel;
  message: string;
  /** What was caught, as text. */
  failure?: string;
  context?: Record<string, Plain>;
}

/** Gets what was caught, too: never print or keep it as a whole, since a failed request carries the session token. */
type LogSink = (entry: LogEntry, caught?: unknown) => void;

function toConsole({ level, message, failure, context }: LogEntry): void {
  if (level === 'debug' && !__DEV__) return;
  const rest = [failure, context].filter((part) => part !== undefined);
  console[level](message, ...rest);
}

let sink: LogSink = process.env.NODE_ENV === 'test' ? () => {} : toConsole;

/** Sends all further entries elsewhere. Returns the function that undoes it. */
export function setLogSink(next: LogSink): () => void {
  const previous = sink;
  sink = next;
  return () => {
    sink = previous;
  };
}

/** Sends all further entries there as well. Returns the function that undoes it. */
export function addLogSink(next: LogSink): () => void {
  const previous = sink;
  return setLogSink((...line) => {
    previous(...line);
    next(...line);
  });
}

/**
 * Name and message only: a failed request also carries its headers and body, and with them the session token or, at
 * sign-in, the password.
 */
export function failureText(failure: unknown): string {
  if (failure instanceof Error) return `${failure.name}: ${failure.message}`;
  if (typeof failure !== 'object' || failure === null) return String(failure);
  const { message, error, err } = failure as Record<string, unknown>;
  const text = [message, error, err].find((part) => typeof part === 'string');
  return typeof text === 'string' ? text : Object.prototype.toString.call(failure);
}

/** What a failure says, without its name; empty when it says nothing. */
export function failureMessage(failure: unknown): string {
  return failure instanceof Error ? failure.message : failureText(failure ?? '');
}

/** Anything but texts and numbers may carry a request, and some day somebody passes one. */
function plainContext(context: LogContext): LogEntry['context'] {
  const plain = (value: unknown) => (isPlain(value) ? value : failureText(value));
  return Object.fromEntries(Object.entries(context).map(([name, value]) => [name, plain(value)]));
}

function write(level: LogLevel, message: string, context?: LogContext, caught?: unknown): void {
  try {
    const failure = level === 'error' && { failure: failureText(caught) };
    sink({ level, message, ...failure, ...(context && { context: plainContext(context) }) }, caught);
  } catch {
    // Logging happens inside failure handlers; a failure of its own must not add to theirs.
  }
}

export const log = {
  debug: (message: string, context?: LogContext): void => write('debug', message, context),
  info: (message: string, context?: LogContext): void => write('info', message, context),
  warn: (message: string, context?: LogContext): void => write('warn', message, context),
  error: (message: string, failure: unknown, context?: LogContext): void => write('error', message, context, failure),
};
