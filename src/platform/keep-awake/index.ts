import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

import type { KeepAwake } from './types';

/** The library serves the browser too. */
export const keepAwake: KeepAwake = (tag) => {
  const held = activateKeepAwakeAsync(tag).catch(() => {});
  // A browser can only release a hold that it has granted.
  return () => void held.then(() => deactivateKeepAwake(tag)).catch(() => {});
};
