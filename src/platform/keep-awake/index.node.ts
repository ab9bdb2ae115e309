import type { KeepAwake } from './types';

/** The tags that keep the screen on now. */
export const awakeTags = new Set<string>();

export const keepAwake: KeepAwake = (tag) => {
  awakeTags.add(tag);
  return () => void awakeTags.delete(tag);
};
