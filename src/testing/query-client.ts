import { QueryClient } from '@tanstack/react-query';

/** The cache of every screen and hook that a test draws. It doesn't retry. */
export const testQueryClient = new QueryClient({ defaultOptions: { queries: { retry: false, gcTime: Infinity } } });

beforeEach(() => testQueryClient.clear());
// Some queries say themselves how long their answer is kept. Jest's process would wait for the end of that.
afterAll(() => testQueryClient.clear());
