import { Inter_300Light } from '@expo-google-fonts/inter/300Light';
import { Inter_400Regular } from '@expo-google-fonts/inter/400Regular';
import { Inter_500Medium } from '@expo-google-fonts/inter/500Medium';
import { Inter_600SemiBold } from '@expo-google-fonts/inter/600SemiBold';
import { Inter_700Bold } from '@expo-google-fonts/inter/700Bold';
import { Inter_800ExtraBold } from '@expo-google-fonts/inter/800ExtraBold';

import type { FontFace, FontFiles } from './types';

/** One by one: the package's index would put all its faces into the app. */
export const fontFiles: FontFiles = {
  Inter_300Light,
  Inter_400Regular,
  Inter_500Medium,
  Inter_600SemiBold,
  Inter_700Bold,
  Inter_800ExtraBold,
};

/** The `fontFamily` that selects a face. */
export const fontFamily = (face: FontFace): string => face;

/** Whether a text that shrinks to fit goes on below the smallest size that it names, until nobody can read it. */
export const SHRINKS_WITHOUT_END: boolean = true;
