import { onFotoUploaded } from '@/shared/foto-queue/acara';
import { onRecordChanged } from '@/shared/mutation-queue/acara';

import { queryClient } from './query-client';

/** A report arrives in several pieces, and its list may have thousands of rows: it is fetched once for all of them. */
const QUIET_MS = 700;

/**
 * Outdates the queries of a module whenever this phone has changed one of its records on the server. Lists stay fresh for
 * minutes, and would go on showing an approved report as waiting. Returns the function that ends it.
 */
export function refreshListsAfterChanges(): () => void {
  const timers = new Map<string, ReturnType<typeof setTimeout>>();
  function outdate(resourceType: string): void {
    const key = resourceType.replaceAll('_', '-');
    clearTimeout(timers.get(key));
    timers.set(
      key,
      setTimeout(() => void queryClient.invalidateQueries({ queryKey: [key] }), QUIET_MS),
    );
  }
  const stops = [
    onRecordChanged(({ resourceType, where }) => {
      if (where === 'server') outdate(resourceType);
    }),
    onFotoUploaded(({ laporanType }) => outdate(laporanType.replace(/^laporan_/, ''))),
  ];
  return () => {
    stops.forEach((stop) => stop());
    timers.forEach((timer) => clearTimeout(timer));
  };
}
