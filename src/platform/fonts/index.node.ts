import type { FontFace, FontFiles } from './types';

/** Nothing is drawn in a test. */
export const fontFiles: FontFiles = {
  Inter_300Light: 'Inter_300Light',
  Inter_400Regular: 'Inter_400Regular',
  Inter_500Medium: 'Inter_500Medium',
  Inter_600SemiBold: 'Inter_600SemiBold',
  Inter_700Bold: 'Inter_700Bold',
  Inter_800ExtraBold: 'Inter_800ExtraBold',
};

export const fontFamily = (face: FontFace): string => face;

export const SHRINKS_WITHOUT_END: boolean = true;
