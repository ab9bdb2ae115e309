interface Interval {
  minimumMinutes: number;
}

/** The phone's scheduler, which now and then starts the app for a short run without screens. */
export interface BackgroundTasks {
  /** Says what a task does. The scheduler expects it as soon as the entry file has been loaded. */
  define(name: string, run: () => Promise<'success' | 'failed'>, interval: Interval): void;
  /** Whether the user or the system keeps the app from running in the background. */
  isRestricted(): Promise<boolean>;
  /** A registration outlasts the app's process. */
  isRegistered(name: string): Promise<boolean>;
  register(name: string, interval: Interval): Promise<void>;
  /** Has a registered task run within minutes, and from then on at its interval again. A run that is under way ends. */
  bringForward(name: string): Promise<void>;
  unregister(name: string): Promise<void>;
}

/** Null in a browser, which never starts a closed page. Throws when the installed app lacks the native part. */
export type LoadBackgroundTasks = () => BackgroundTasks | null;
