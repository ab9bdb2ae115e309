import { jpegSize } from '@/testing/jpeg';

import { files } from '../files/index.node';
import type { ImageSize } from '../image-editor/types';
import { createFaults } from '../test-faults';
import type { IsAtHand, Recognize, RecognizedText } from './types';

/** No recogniser runs in tests. A test says what is written in a picture, which it tells by its size. */
export const recogniser = {
  read: (_picture: ImageSize): string | RecognizedText => '',
};

/** Matched against "recognize". */
export const recognitionFaults = createFaults();

export const isRecogniserAtHand: IsAtHand = () => Promise.resolve(true);

export const recognize: Recognize = async (uri) => {
  await recognitionFaults.check('recognize');
  const answer = recogniser.read(jpegSize(await files.readBytes(uri)));
  return typeof answer === 'string' ? { text: answer, blocks: [] } : answer;
};
