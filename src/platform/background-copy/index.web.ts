import type { UseBackgroundCopy } from './types';

export const useBackgroundCopy: UseBackgroundCopy = () => {};
