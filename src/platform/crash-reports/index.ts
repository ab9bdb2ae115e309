import type { OutliveFailures, StartCrashReports, WatchUncaught } from './types';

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

export const outliveFailures: OutliveFailures = () => {
  // After a fatal one React Native takes all screens down, and with `expo-updates` in it Android doesn't close the app:
  // it would stay blank. React Native and the bundle's `require` report them by this name.
  Object.assign(ErrorUtils, {
    reportFatalError: (failure: unknown) => ErrorUtils.getGlobalHandler()(failure, false),
  });
};
