const LATEST_MS = 2000;

/** Runs the job when the app has nothing to draw, or after two seconds without such a moment. */
export function whenIdle(job: () => void): void {
  // Safari has no idle callback.
  if (typeof requestIdleCallback === 'function') requestIdleCallback(job, { timeout: LATEST_MS });
  else setTimeout(job, 0);
}
