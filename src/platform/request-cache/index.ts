import type { PrivateCacheMode } from './types';

/** The phone's `fetch` would meet "no-store" by adding a parameter to the address. */
export const PRIVATE_CACHE_MODE: PrivateCacheMode = undefined;
