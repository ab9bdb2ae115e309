import type { FontSource } from 'expo-font';

export type FontFace =
  | 'Inter_300Light'
  | 'Inter_400Regular'
  | 'Inter_500Medium'
  | 'Inter_600SemiBold'
  | 'Inter_700Bold'
  | 'Inter_800ExtraBold';

export type FontFiles = Record<FontFace, FontSource>;
