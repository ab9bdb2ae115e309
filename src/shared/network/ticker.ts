import { appState } from '@/platform/app-state';
import type { AppStateName } from '@/platform/app-state/types';

interface Ticker {
  foregroundMs: number;
  backgroundMs: number;
  onTick: () => void;
  /** Is called when the app returns to the foreground. */
  onForeground: () => void;
}

const inBackground = (state: AppStateName) => state === 'background' || state === 'inactive';

/** Calls `onTick` at an interval, less often while the app isn't in front. Returns the function that ends it. */
export function startTicker({ foregroundMs, backgroundMs, onTick, onForeground }: Ticker): () => void {
  let previous = appState.current();
  const startTimer = () => setInterval(onTick, inBackground(previous) ? backgroundMs : foregroundMs);
  let timer = startTimer();
  const unsubscribe = appState.subscribe((state) => {
    const moved = inBackground(state) !== inBackground(previous);
    const returned = state === 'active' && previous !== 'active';
    previous = state;
    if (moved) {
      clearInterval(timer);
      timer = startTimer();
    }
    if (returned) onForeground();
  });
  return () => {
    unsubscribe();
    clearInterval(timer);
  };
}
