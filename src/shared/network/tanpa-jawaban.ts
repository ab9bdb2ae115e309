import { hashKey, type QueryKey, type UseQueryResult } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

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

/**
 * The same for a screen whose copies can stand in for the answer: also once the first one has kept it waiting for some seconds.
 * `kunci` says what is asked for. Another question is waited for anew, since it may well be answered.
 */
export function useTanpaJawaban(kueri: Kueri & Pick<UseQueryResult, 'isLoading'>, kunci: QueryKey): boolean {
  const [lamaDitunggu, setLamaDitunggu] = useState<string | null>(null);
  const ditanya = hashKey(kunci);
  const { isLoading } = kueri;
  useEffect(() => {
    if (!isLoading) return;
    const timer = setTimeout(() => setLamaDitunggu(ditanya), SABAR_MS);
    return () => clearTimeout(timer);
  }, [isLoading, ditanya]);
  return tanpaJawaban(kueri) || (kueri.data === undefined && lamaDitunggu === ditanya);
}
