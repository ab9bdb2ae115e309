/**
 * Runs a `require` of a library that throws when its native part is missing. Left alone, the bundle reports that to the
 * handler of fatal errors, which ends the app; with the handler put aside, the failure reaches the caller.
 */
export function requireTerjaga<Library>(load: () => Library): Library {
  const app = globalThis as { ErrorUtils?: unknown };
  const handler = app.ErrorUtils;
  app.ErrorUtils = undefined;
  try {
    return load();
  } finally {
    app.ErrorUtils = handler;
  }
}
