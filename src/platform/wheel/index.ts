import type { UseSidewaysWheel } from './types';

export const useSidewaysWheel: UseSidewaysWheel = () => {};
