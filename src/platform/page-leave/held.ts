const holders = new Set<object>();
const waiting = new Set<() => void>();

/** Notes that a screen has input which would be lost with the app. Returns the function that ends it. */
export function holdApp(): () => void {
  const holder = {};
  holders.add(holder);
  return () => {
    holders.delete(holder);
    if (isAppHeld()) return;
    for (const goOn of [...waiting]) if (waiting.delete(goOn)) goOn();
  };
}

export const isAppHeld = (): boolean => holders.size > 0;

/** Resolves once no screen has such input. */
export function untilNothingHeld(): Promise<void> {
  return !isAppHeld() ? Promise.resolve() : new Promise((goOn) => waiting.add(goOn));
}
