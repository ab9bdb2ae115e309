const startedAt = Date.now();

/** Milliseconds since the app's code was loaded. */
export function msSejakBoot(): number {
  return Date.now() - startedAt;
}
