/** Runs in the page: whatever would go on by itself after so long, or later, never does. What repeats goes on. */
export function holdTimers(fromMs: number): void {
  const start = globalThis.setTimeout;
  const startSoon = (work: () => void, ms = 0, ...rest: unknown[]) => (ms < fromMs ? start(work, ms, ...rest) : 0);
  Object.assign(globalThis, { setTimeout: startSoon });
}
