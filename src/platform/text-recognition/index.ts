import { requireOptionalNativeModule } from 'expo';
import type * as Library from 'expo-mlkit-ocr';

import type { IsAtHand, Recognize } from './types';

export const isRecogniserAtHand: IsAtHand = () => Promise.resolve(true);

export const recognize: Recognize = async (uri) => {
  // The library's own entry would end the app where its native part is missing.
  const recogniser = requireOptionalNativeModule<Pick<typeof Library, 'recognizeText'>>('ExpoMlkitOcr');
  if (!recogniser) throw new Error('The native module is missing.');
  const { text, blocks } = await recogniser.recognizeText(uri);
  return {
    text,
    // A frame that isn't known comes as an empty object.
    blocks: blocks.map(({ text, boundingBox }) => ({ text, ...(boundingBox.width > 0 && { frame: boundingBox }) })),
  };
};
