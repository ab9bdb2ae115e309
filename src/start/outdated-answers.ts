import { focusManager, type Query, type QueryClient } from '@tanstack/react-query';

import { MINUTE_MS } from '@/shared/util/durasi';

import { isLargeList } from './large-lists';

/** When a query was last asked, and how often the app had been left by then. */
interface Asked {
  at: number;
  departures: number;
}

/**
 * Keeps outdated answers from passing for fresh for minutes. The library takes whatever arrives for the latest: the answer to a
 * first read that was under way when the query was outdated, one that the phone has slept through, and an old answer in which
 * the phone itself has noted something.
 */
export function rereadOutdatedAnswers(client: QueryClient): () => void {
  /** Outdated, and not asked again since. */
  const outdated = new WeakSet<Query>();
  const asked = new WeakMap<Query, Asked>();
  let departures = 0;

  function hasSleptThrough(query: Query): boolean {
    const { at, departures: before } = asked.get(query) ?? { at: Infinity, departures };
    // On a slow line a large list takes minutes, and who waits for it looks at another app.
    return before < departures && Date.now() - at > (isLargeList(query) ? 5 : 1) * MINUTE_MS;
  }

  /** The library itself begins a read anew that has an older answer and a screen. */
  const isBegunAnew = (query: Query) =>
    query.state.fetchStatus !== 'idle' && query.state.data !== undefined && query.isActive();

  /** A failed query counts as outdated, and wouldn't tell that it is outdated once more. */
  function begin(query: Query): void {
    outdated.delete(query);
    if (query.state.data === undefined && query.state.isInvalidated) query.setState({ isInvalidated: false });
  }

  const stops = [
    focusManager.subscribe((isFocused) => void (departures += isFocused ? 0 : 1)),
    client.getQueryCache().subscribe((event) => {
      if (event.type !== 'updated') return;
      const query = event.query as Query;
      const { action } = event;
      if (action.type === 'invalidate' && !isBegunAnew(query)) outdated.add(query);
      if (action.type === 'fetch' || action.type === 'failed') asked.set(query, { at: Date.now(), departures });
      if (action.type === 'fetch') begin(query);
      if (action.type !== 'success') return;
      if (outdated.delete(query) || (!action.manual && hasSleptThrough(query)))
        void client.invalidateQueries({ queryKey: query.queryKey, exact: true });
    }),
  ];
  return () => stops.forEach((stop) => stop());
}
