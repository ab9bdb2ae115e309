import { type Context } from './context';
import { Refusal } from './reply';

interface Limit {
  max: number;
  withinMs: number;
  /** The same time span in words for the refusal, such as "1 jam". */
  window: string;
}

/** Refuses when a key has been counted too often lately. */
export function refuseTooMany({ state, now }: Context, key: string, { max, withinMs, window }: Limit) {
  const recent = (state.attempts.get(key) ?? []).filter((at) => at > now() - withinMs);
  state.attempts.set(key, recent);
  if (recent.length < max) return;
  throw new Refusal(429, `Coba lagi dalam ${window}.`, { retryAfterMs: recent[0]! + withinMs - now() });
}

export function countAttempt({ state, now }: Context, key: string) {
  state.attempts.set(key, [...(state.attempts.get(key) ?? []), now()]);
}
