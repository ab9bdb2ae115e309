import { files } from '../files/index.node';
import { createFaults } from '../test-faults';
import type { Recognize, RecognizedText } from './types';

/** No recogniser runs in tests. They give the answers, which are used in order; after the last, pictures hold no text. */
export const recogniser = {
  answers: [] as (string | RecognizedText)[],
  /** The files that it was shown. */
  seen: [] as string[],
};

/** Matched against "recognize". */
export const recognitionFaults = createFaults();

export const recognize: Recognize = async (uri) => {
  const answer = recogniser.answers.shift() ?? '';
  recogniser.seen.push(uri);
  await recognitionFaults.check('recognize');
  if (!(await files.info(uri))) throw new Error(`No such file: ${uri}`);
  return typeof answer === 'string' ? { text: answer, blocks: [] } : answer;
};
