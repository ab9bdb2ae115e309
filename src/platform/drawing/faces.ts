import type { FontFace } from '../fonts/types';
import type { Font } from './types';

/** The faces that can be drawn with. */
export const FACES = {
  400: 'Inter_400Regular',
  500: 'Inter_500Medium',
  600: 'Inter_600SemiBold',
  700: 'Inter_700Bold',
  800: 'Inter_800ExtraBold',
} as const satisfies Record<Font['weight'], FontFace>;
