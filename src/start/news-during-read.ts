import type { Query, QueryClient } from '@tanstack/react-query';

/**
 * Reads a query once more when it was outdated during its first read. The library begins such a read anew only where there is an
 * older answer. Otherwise a list that was asked for before a change would pass for fresh after it, for minutes.
 */
export function heedNewsDuringFirstRead(client: QueryClient): () => void {
  const outdated = new WeakSet<Query>();
  return client.getQueryCache().subscribe((event) => {
    if (event.type !== 'updated') return;
    const query = event.query as Query;
    const { data, fetchStatus } = query.state;
    if (event.action.type === 'invalidate' && data === undefined && fetchStatus !== 'idle') outdated.add(query);
    if (event.action.type === 'success' && outdated.delete(query))
      void client.invalidateQueries({ queryKey: query.queryKey, exact: true });
  });
}
