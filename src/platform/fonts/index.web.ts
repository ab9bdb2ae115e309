import Inter_300Light from '@fontsource/inter/files/inter-latin-300-normal.woff2';
import Inter_400Regular from '@fontsource/inter/files/inter-latin-400-normal.woff2';
import Inter_500Medium from '@fontsource/inter/files/inter-latin-500-normal.woff2';
import Inter_600SemiBold from '@fontsource/inter/files/inter-latin-600-normal.woff2';
import Inter_700Bold from '@fontsource/inter/files/inter-latin-700-normal.woff2';
import Inter_800ExtraBold from '@fontsource/inter/files/inter-latin-800-normal.woff2';

import type { FontFace, FontFiles } from './types';

/** Latin only, a fifteenth of the size of the files for the phone. */
export const fontFiles: FontFiles = {
  Inter_300Light,
  Inter_400Regular,
  Inter_500Medium,
  Inter_600SemiBold,
  Inter_700Bold,
  Inter_800ExtraBold,
};

/** While its file is on the way, or never arrives, a browser would draw a face of its own choice, with serifs. */
export const fontFamily = (face: FontFace): string => `${face}, system-ui, sans-serif`;

export const SHRINKS_WITHOUT_END: boolean = false;
