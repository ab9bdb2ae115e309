import { QueryClient } from '@tanstack/react-query';

/** The cache of every screen and hook that a test draws. It doesn't retry, and it starts no timers. */
export const testQueryClient = new QueryClient({ defaultOptions: { queries: { retry: false, gcTime: Infinity } } });

beforeEach(() => testQueryClient.clear());
