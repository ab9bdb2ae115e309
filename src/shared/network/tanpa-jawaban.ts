import type { UseQueryResult } from '@tanstack/react-query';

type Kueri = Pick<UseQueryResult, 'data' | 'fetchStatus' | 'failureCount' | 'errorUpdateCount'>;

/**
 * Whether a query has no answer and its try for one has failed, or can't run, as in an offline session. It stays so while
 * the query is tried again, so that what stands in for the answer doesn't come and go with each try.
 */
export function tanpaJawaban({ data, fetchStatus, failureCount, errorUpdateCount }: Kueri): boolean {
  return data === undefined && (fetchStatus !== 'fetching' || failureCount > 0 || errorUpdateCount > 0);
}
