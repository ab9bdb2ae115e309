import { useEffect, useState } from 'react';

import { onRecordChanged } from './acara';

/**
 * Counts what this phone does to a record and hears of it. What is polled takes it into its reset key: the polling slows down, and
 * would show the old things for seconds beside the record's new ones.
 */
export function useRecordChanges(recordId: string | null | undefined): number {
  const [changes, setChanges] = useState(0);
  useEffect(
    () => onRecordChanged(({ resourceId }) => resourceId === recordId && setChanges((count) => count + 1)),
    [recordId],
  );
  return changes;
}
