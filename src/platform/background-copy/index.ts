import type { UseBackgroundCopy } from './types';
import { useCopy } from './use-copy';

export const useBackgroundCopy: UseBackgroundCopy = (work, begin) => useCopy(work, begin, { whileOpen: true });
