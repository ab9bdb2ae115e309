import { focusManager, type Query, type QueryClient } from '@tanstack/react-query';

import { MINUTE_MS } from '@/shared/util/durasi';

/** When a query was last asked, and how often the app had been left by then. */
interface Asked {
  at: number;
  departures: number;
}

/**
 * Reads a query once more whose answer was outdated when it came, since it would pass for fresh for minutes. There are two: a
 * first read that was under way when the query was outdated, which the library only begins anew where there is an older answer,
 * and a read that the phone has slept through.
 */
export function rereadOutdatedAnswers(client: QueryClient): () => void {
  const outdated = new WeakSet<Query>();
  const asked = new WeakMap<Query, Asked>();
  let departures = 0;

  function hasSleptThrough(query: Query): boolean {
    const { at, departures: before } = asked.get(query) ?? { at: Infinity, departures };
    return before < departures && Date.now() - at > MINUTE_MS;
  }

  const stops = [
    focusManager.subscribe((isFocused) => void (departures += isFocused ? 0 : 1)),
    client.getQueryCache().subscribe((event) => {
      if (event.type !== 'updated') return;
      const query = event.query as Query;
      const { data, fetchStatus } = query.state;
      const { type } = event.action;
      if (type === 'fetch' || type === 'failed') asked.set(query, { at: Date.now(), departures });
      if (type === 'invalidate' && data === undefined && fetchStatus !== 'idle') outdated.add(query);
      if (type !== 'success') return;
      const isOutdated = outdated.delete(query) || hasSleptThrough(query);
      asked.delete(query);
      if (isOutdated) void client.invalidateQueries({ queryKey: query.queryKey, exact: true });
    }),
  ];
  return () => stops.forEach((stop) => stop());
}
