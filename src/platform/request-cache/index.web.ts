import type { PrivateCacheMode } from './types';

/** A browser keeps answers by their address alone, and hands them to any script after a sign-out. */
export const PRIVATE_CACHE_MODE: PrivateCacheMode = 'no-store';
