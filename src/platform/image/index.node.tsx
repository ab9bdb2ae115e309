import { createElement } from 'react';

import { createFaults } from '../test-faults';
import type { ImageProps } from './types';

/** Matched against "clear". */
export const imageFaults = createFaults();

export function Image({ uri, ...props }: ImageProps) {
  return createElement('Image', { source: { uri }, ...props });
}

export const clearImageCaches = (): Promise<void> => imageFaults.check('clear');
