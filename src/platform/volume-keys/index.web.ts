import type { LoadVolume } from './types';

export const loadVolume: LoadVolume = () => null;
