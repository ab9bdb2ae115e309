import type { OutliveFailures, StartCrashReports, WatchUncaught } from './types';

export const startCrashReports: StartCrashReports = async (settings) => (await import('./library')).start(settings);

export const watchUncaught: WatchUncaught = (listener) => {
  const onError = ({ error, message }: ErrorEvent) => void listener(error ?? message);
  const onRejection = ({ reason }: PromiseRejectionEvent) => void listener(reason);
  addEventListener('error', onError);
  addEventListener('unhandledrejection', onRejection);
  return () => {
    removeEventListener('error', onError);
    removeEventListener('unhandledrejection', onRejection);
  };
};

export const outliveFailures: OutliveFailures = () => {};
