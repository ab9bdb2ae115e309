import { create } from 'zustand';

import { appState } from '@/platform/app-state';
import { keyValueStore } from '@/platform/key-value';
import { log } from '@/shared/monitoring/log';
import { DAY_MS, HOUR_MS } from '@/shared/util/durasi';
import { toInstant } from '@/shared/util/wita';

const KEY = 'dorirur.server-time';

/** When the server last answered, by its own clock. No phone that is right can be before that. */
let serverTime: number | null = null;

/**
 * Whether the phone's date is certainly wrong, as after its battery was empty. It tells its listeners after every check, also
 * when nothing has changed.
 */
export const usePhoneClock = create(() => ({ isWrong: false }));

function check(): void {
  // A phone on a wrong zone whose time was set by hand is some hours off, and still has the right date.
  const isWrong = serverTime !== null && Date.now() < serverTime - DAY_MS;
  if (isWrong) log.warn('[jam] tanggal HP salah', { hp: Date.now(), server: serverTime });
  usePhoneClock.setState({ isWrong });
}

/**
 * Takes the `Date` of an answer that certainly came from the server, once an hour. A later answer also corrects one that was too
 * far ahead. Never fails.
 */
export function noteServerTime(date: string): void {
  const time = toInstant(date).valueOf();
  if (Number.isNaN(time) || (serverTime !== null && Math.abs(time - serverTime) < HOUR_MS)) return;
  serverTime = time;
  check();
  keyValueStore.set(KEY, String(time)).catch(() => {});
}

async function restore(): Promise<void> {
  const stored = Number(await keyValueStore.get(KEY).catch(() => null));
  if (stored > 0) serverTime ??= stored;
  check();
}

/** Checks the phone's date now, and whenever the app comes to the front. Returns the function that ends it. */
export function startPhoneClock(): () => void {
  void restore();
  return appState.subscribe((state) => {
    if (state === 'active') check();
  });
}
