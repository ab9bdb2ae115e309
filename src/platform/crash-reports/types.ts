/** Texts and numbers only: anything else may carry a request with its token. */
export type PlainValues = Record<string, string | number | boolean | null | undefined>;

/** Undefined removes a tag. */
export type Tags = Record<string, string | undefined>;

export interface ReportDetails {
  tags?: Tags;
  extra?: PlainValues;
}

export interface Breadcrumb {
  category: string;
  type: 'default' | 'info';
  level: 'info' | 'warning' | 'error';
  message: string;
  data: PlainValues;
  /** Epoch seconds. */
  timestamp: number;
}

export interface CrashReportSettings {
  /** Where reports go. */
  dsn: string;
  environment: string;
}

/** The crash-reporting library once it's loaded. From then on it also reports by itself what nobody caught. */
export interface CrashReports {
  addBreadcrumb(breadcrumb: Breadcrumb): void;
  captureException(failure: Error, details: ReportDetails): unknown;
  setUser(user: { id: string } | null): void;
  setTags(tags: Tags): void;
  /** Resolves when all reports are sent, or stored for the next start, or after this time. */
  flush(timeoutMs: number): PromiseLike<unknown>;
}

export type StartCrashReports = (settings: CrashReportSettings) => Promise<CrashReports>;

/**
 * For the time before the library is loaded: tells what nobody caught. Where that ends the app, it lives until the
 * listener's promise resolves. Returns the function that ends the watch.
 */
export type WatchUncaught = (listener: (failure: unknown) => Promise<void>) => () => void;

/** Has the app go on after a failure that nobody caught, as a page in the browser does. For when a screen is shown. */
export type OutliveFailures = () => void;
