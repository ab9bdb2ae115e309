import type { StartCrashReports, WatchUncaught } from './types';

export const startCrashReports: StartCrashReports = async (settings) => (await import('./library')).start(settings);

export const watchUncaught: WatchUncaught = (listener) => {
  const handle = ErrorUtils.getGlobalHandler();
  let watching = true;
  ErrorUtils.setGlobalHandler((failure, isFatal) => {
    if (watching) void listener(failure).finally(() => handle(failure, isFatal));
    else handle(failure, isFatal);
  });
  // The library puts its own handler before this one, so it can't be taken out.
  return () => (watching = false);
};
