import { NavigationContext } from 'expo-router/react-navigation';
import { use, useCallback, useEffect, useEffectEvent, useSyncExternalStore } from 'react';

import { appState } from '@/platform/app-state';

/** Answers true when it found something new, false when nothing changed; anything else leaves the pace as it is. */
type PollFunction = () => unknown;

interface PollOptions {
  /** The longest gap between two runs while nothing changes. Without it the gap stays the same. */
  maxIntervalMs?: number;
}

/** Runs the function now and again and again while the app is in the foreground. Returns the function that ends it. */
export function startPolling(poll: PollFunction, baseMs: number, { maxIntervalMs }: PollOptions = {}): () => void {
  let stopped = false;
  let running = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let intervalMs = baseMs;
  let active = appState.current() === 'active';

  async function run(): Promise<void> {
    if (running) return;
    running = true;
    try {
      const changed = await poll();
      if (maxIntervalMs !== undefined && changed === false) intervalMs = Math.min(intervalMs * 2, maxIntervalMs);
      if (changed === true) intervalMs = baseMs;
    } catch {
      // The next run tries again.
    } finally {
      running = false;
    }
  }

  function schedule(): void {
    clearTimeout(timer);
    if (stopped || !active) return;
    timer = setTimeout(() => void run().then(schedule), intervalMs);
  }

  function begin(): void {
    intervalMs = baseMs;
    void run();
    schedule();
  }

  const unsubscribe = appState.subscribe((state) => {
    const wasActive = active;
    active = state === 'active';
    if (active && !wasActive) begin();
    if (!active) clearTimeout(timer);
  });
  if (active) begin();

  return () => {
    stopped = true;
    clearTimeout(timer);
    unsubscribe();
  };
}

export interface UsePollingOptions extends PollOptions {
  enabled?: boolean;
  /** Stops while another screen covers the one that polls. */
  pauseWhenBlurred?: boolean;
  /** When this value changes, the polling starts anew, with a run at once. */
  resetKey?: string | number | null;
}

/** Polls for as long as the screen is there. Each run calls the function of the latest render. */
export function usePolling(
  poll: PollFunction,
  baseMs: number,
  { enabled = true, maxIntervalMs, pauseWhenBlurred = false, resetKey }: UsePollingOptions = {},
): void {
  const focused = useLayarFokusAman(pauseWhenBlurred);
  const active = enabled && focused;
  const latestPoll = useEffectEvent(poll);

  useEffect(() => {
    if (!active) return;
    return startPolling(() => latestPoll(), baseMs, { maxIntervalMs });
  }, [active, baseMs, maxIntervalMs, resetKey]);
}

/** Whether the screen around the caller has the focus. Outside a navigator, and when switched off, always true. */
export function useLayarFokusAman(enabled = true): boolean {
  const navigation = use(NavigationContext);
  const subscribe = useCallback(
    (onChange: () => void) => {
      const stops = [navigation?.addListener('focus', onChange), navigation?.addListener('blur', onChange)];
      return () => stops.forEach((stop) => stop?.());
    },
    [navigation],
  );
  const isFocused = () => navigation?.isFocused() ?? true;
  const focused = useSyncExternalStore(subscribe, isFocused, isFocused);
  return !enabled || focused;
}
