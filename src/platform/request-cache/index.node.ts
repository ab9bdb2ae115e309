import type { PrivateCacheMode } from './types';

/** Node keeps no answers. */
export const PRIVATE_CACHE_MODE: PrivateCacheMode = undefined;
