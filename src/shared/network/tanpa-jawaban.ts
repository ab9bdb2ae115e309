import type { UseQueryResult } from '@tanstack/react-query';

import { SECOND_MS } from '@/shared/util/durasi';

/** So long a first answer may take before the phone's copy stands in for it. A weak signal can hold a request for half a minute. */
export const SABAR_MS = 4 * SECOND_MS;

type Kueri = Pick<UseQueryResult, 'data' | 'fetchStatus' | 'failureCount' | 'errorUpdateCount'>;

/**
 * Whether a query has no answer and its try for one has failed, or can't run, as in an offline session. It stays so while
 * the query is tried again, so that what stands in for the answer doesn't come and go with each try.
 */
export function tanpaJawaban({ data, fetchStatus, failureCount, errorUpdateCount }: Kueri): boolean {
  return data === undefined && (fetchStatus !== 'fetching' || failureCount > 0 || errorUpdateCount > 0);
}
