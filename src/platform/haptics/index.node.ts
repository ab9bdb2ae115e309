import type { Haptics } from './types';

/** The vibrations that were played, oldest first. */
export const felt: (keyof Haptics)[] = [];

export const haptics: Haptics = {
  light: () => void felt.push('light'),
  medium: () => void felt.push('medium'),
  success: () => void felt.push('success'),
  error: () => void felt.push('error'),
};
