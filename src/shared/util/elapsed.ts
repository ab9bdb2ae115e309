import { appState } from '@/platform/app-state';

const bothClocks = () => ({ date: Date.now(), running: performance.now() });

/** When the app was left. Null while it is in front, where the phone doesn't sleep. */
let left = appState.current() === 'active' ? null : bothClocks();
let sleptMs = 0;

function sleptSinceLeft(): number {
  if (!left) return 0;
  const now = bothClocks();
  return Math.max(0, now.date - left.date - (now.running - left.running));
}

appState.subscribe((state) => {
  if (state !== 'active') {
    left ??= bothClocks();
    return;
  }
  sleptMs += sleptSinceLeft();
  left = null;
});

/**
 * Milliseconds that have really passed, from a start of no meaning. `performance.now` stands still while an Android phone sleeps,
 * and the date leaps when the clock is put right, often just when the network returns.
 */
export const elapsed = (): number => performance.now() + sleptMs + sleptSinceLeft();
